/*
 * Writes the small map as SVG, with the same bands that Ground uses but without its waves and
 * rounded corners. Picture works out the scales once in its constructor; Draw then paints layer
 * upon layer, and each band ends up in Stroke, which turns places of the field into places of the
 * panel.
 */
#include "stage/Picture.h"

#include <algorithm>
#include <fstream>
#include <stdexcept>

using pugi::xml_node;

// The battle screen sets its marks so: the field fills the panel but for these margins. The panel of a narrow field is
// lower.
constexpr float PanelWidth = 345, PanelHeight = 150, LowPanelHeight = 96, MarginsX = 45, MarginsY = 30;

namespace {

// Keeps a reference to the stream, which must outlive it.
class Picture {
public:
    Picture(xml_node drawing, std::ostream& out) : drawing(drawing), out(out) {
        // A full field is 187.5 by 75 and fills 300 by 120 of the panel, a scale of 1.6 both ways.
        // A depth of 40 takes the low panel and gets 66 / 40 = 1.65 upwards.
        const float full = Ground::Rows * Ground::Tile;
        depth = drawing.attribute("depth").as_float(full);
        height = depth < full ? LowPanelHeight : PanelHeight;
        scaleX = (PanelWidth - MarginsX) / (Ground::Columns * Ground::Tile);
        scaleY = (height - MarginsY) / depth;
    }

    void Draw() {
        out << "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" << PanelWidth << "\" height=\"" << height
            << "\">\n";
        // Later shapes cover earlier ones: high ground fills the panel, ways lie on it, chasms cut
        // them, and islands and bridges lie on the chasms.
        Frame(drawing.attribute("highOnMap").value(), "none");
        const std::string open = drawing.attribute("openOnMap").value();
        All("Way", open);
        All("Deep", drawing.attribute("deepOnMap").value());
        All("Island", open);
        All("Bridge", open);
        for (const xml_node part : drawing.children())
            Marked(part);
        // Drawn last and without filling, so that no band runs over the border.
        Frame("none", "#2E3A5C");
        out << "</svg>\n";
    }

private:
    void Frame(const std::string& fill, const std::string& edge) {
        out << "<rect x=\"2\" y=\"2\" width=\"" << PanelWidth - 4 << "\" height=\"" << height - 4
            << "\" rx=\"12\" fill=\"" << fill << "\" stroke=\"" << edge << "\" stroke-width=\"4\"/>\n";
    }
    // What stands in a Half is drawn twice, as it is and turned, as Ground does it.
    void All(const char* name, const std::string& color) {
        for (const xml_node each : drawing.children(name))
            Stroke(BandOf(each, false), color);
        for (const xml_node half : drawing.children("Half"))
            for (const xml_node each : half.children(name))
                for (const bool turned : {false, true})
                    Stroke(BandOf(each, turned), color);
    }
    /// What the drawing itself wants to be seen, in its order.
    void Marked(xml_node part) {
        if (std::string(part.name()) == "Half")
            for (const xml_node each : part.children())
                for (const bool turned : {false, true})
                    MarkedBand(each, turned);
        else
            MarkedBand(part, false);
    }
    // Bands without a colour of their own for the map are passed over.
    void MarkedBand(xml_node each, bool turned) {
        if (each.attribute("onMap")) Stroke(BandOf(each, turned), each.attribute("onMap").value());
    }
    void Stroke(const Band& band, const std::string& color) {
        // Half the panel in units of the field, and 3 more: 49.875 for a full one. Points beyond
        // that are left out. Widths take the smaller scale, as a stroke has only one.
        const float edge = height / 2 / scaleY + 3, scale = std::min(scaleX, scaleY);
        const auto x = [&](Point p) { return PanelWidth / 2 + p.x * scaleX; };
        // SVG counts downwards, z upwards.
        const auto y = [&](Point p) { return height / 2 - p.z * scaleY; };
        // Circles round off the ends, but only where they lie wholly within the edge; a band that
        // leaves the panel gets none there.
        for (const Point end : {band.line.front(), band.line.back()})
            if (std::abs(end.z) + band.reach < edge)
                out << "<circle cx=\"" << x(end) << "\" cy=\"" << y(end) << "\" r=\"" << band.reach * scale
                    << "\" fill=\"" << color << "\"/>\n";
        if (band.IsDisc()) return;
        out << "<polyline fill=\"none\" stroke=\"" << color << "\" stroke-width=\"" << band.reach * 2 * scale
            << "\" stroke-linejoin=\"round\" points=\"";
        for (const Point p : band.line)
            if (std::abs(p.z) < edge) out << x(p) << "," << y(p) << " ";
        out << "\"/>\n";
    }

    xml_node drawing;
    std::ostream& out;
    float depth, height, scaleX, scaleY;
};

}  // namespace

void DrawPicture(xml_node drawing, const std::string& path) {
    std::ofstream out(path, std::ios::binary);
    Picture(drawing, out).Draw();
    if (!out.flush()) throw std::runtime_error("cannot write " + path);
}
