/*
 * Reads clip files into shared, unchanging data and plays them by moving the objects below a
 * model. LoadClips caches files by path, and SetFile makes one ClipState for each clip, pointing
 * into that data. Bind then looks up the objects that the tracks name. On each Advance, fades and
 * times move on, the clips that still count are gathered as parts sorted by layer, and Pose blends
 * them bone by bone. Bones hold track pointers by clip index, so a change of the states needs a
 * new Bind.
 */
#include "engine/scene/Clips.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <pugixml.hpp>
#include <set>

#include "engine/base/Text.h"
#include "engine/scene/App.h"
#include "engine/scene/ContentFile.h"
#include "engine/scene/EnumNames.h"

namespace engine {

// Files --------------------------------------------------------------------------------------------------------------

namespace {

// How long the last pose of a finished Wrap::Once clip blends out.
constexpr float EndingSeconds = 0.2f;

/// Reads one clip file; whatever makes no sense is a problem of the file and left out.
struct ClipReader {
    const ContentFile& source;

    // A missing attribute counts as success and leaves the value alone, so defaults, or the values
    // of the clip being changed, stay in force.
    template <class T>
    bool Read(const pugi::xml_node& node, const char* name, T& value) const {
        auto attribute = node.attribute(name);
        ReadContext context;
        if (!attribute || ValueTypeOf<T>().read(&value, attribute.value(), context)) return true;
        source.Problem(node, Format("{0}=\"{1}\" makes no sense", name, attribute.value()));
        return false;
    }

    void CheckNames(const pugi::xml_node& node, std::initializer_list<std::string_view> known) const {
        for (auto attribute : node.attributes())
            if (std::find(known.begin(), known.end(), attribute.name()) == known.end())
                source.Problem(node, Format("{0} has no attribute {1}", node.name(), attribute.name()));
    }

    // Keys are split at semicolons, and a wrong one is reported and skipped while the others stay.
    // Times may not go back, since Sample walks the keys in order. Two keys may share a time,
    // which makes the value jump there.
    void ReadKeys(const pugi::xml_node& node, const char* name, std::vector<ClipData::Key>& keys) const {
        for (const std::string& piece : Split(node.attribute(name).value(), ';')) {
            if (Trim(piece).empty()) continue;
            ClipData::Key key;
            ReadContext context;
            std::string_view value;
            bool fine = ReadKey(piece, key.time, value) && ValueTypeOf<Vector3>().read(&key.value, value, context) &&
                        (keys.empty() || key.time >= keys.back().time);
            if (!fine) {
                source.Problem(node, Format("{0} has a wrong key \"{1}\"", name, Trim(piece)));
                continue;
            }
            key.rotation = Quaternion::FromEuler(key.value);
            keys.push_back(key);
        }
    }

    /// A clip without a length of its own changes the one that is already there under its name: bone by bone.
    ClipData ReadClip(const pugi::xml_node& node, const ClipData* known) const {
        CheckNames(node, {"name", "length", "wrap"});
        ClipData clip;
        // With a length of its own the clip starts empty and replaces the known one altogether;
        // without one, the length, wrap and tracks are copied first and then changed.
        if (known && !node.attribute("length")) clip = *known;
        clip.name = node.attribute("name").value();
        Read(node, "length", clip.length);
        Read(node, "wrap", clip.wrap);
        // Written as a negation so that a length that is not a number fails too. The clip is
        // reported but still returned.
        if (clip.name.empty() || !(clip.length > 0)) source.Problem(node, "a clip needs a name and a length above 0");
        for (auto bone : node.children()) {
            if (std::string_view(bone.name()) != "Bone") {
                source.Problem(bone, Format("unknown element {0}", bone.name()));
                continue;
            }
            CheckNames(bone, {"name", "turn", "place", "scale"});
            ClipData::Track track;
            track.bone = bone.attribute("name").value();
            ReadKeys(bone, "turn", track.turn);
            ReadKeys(bone, "place", track.place);
            ReadKeys(bone, "scale", track.scale);
            // A bone's track is replaced as a whole, not merged. If the known clip turns and
            // places a bone and this element only has turn keys, the place keys are gone. Named
            // twice in one clip, the later element wins.
            std::erase_if(clip.tracks, [&](const ClipData::Track& other) { return other.bone == track.bone; });
            clip.tracks.push_back(std::move(track));
        }
        return clip;
    }

    ClipFile ReadAll() const {
        ClipFile file;
        CheckNames(source.Root(), {"like"});
        // The other file's clips are copied in first, so the elements below can change them or add
        // to them.
        if (auto like = source.Root().attribute("like")) {
            if (auto other = LoadClips(like.value()))
                file = *other;
            else
                source.Problem(source.Root(), Format("there is no clip file {0}", like.value()));
        }
        // Names that this file itself has used. Clips taken over from the other file are not in
        // it, so each of those can be changed once without counting as a second clip.
        std::set<std::string> own;
        for (auto node : source.Root().children()) {
            if (std::string_view(node.name()) != "Clip") {
                source.Problem(node, Format("unknown element {0}", node.name()));
                continue;
            }
            const std::string name = node.attribute("name").value();
            if (!own.insert(name).second) {
                source.Problem(node, Format("a second clip {0}", name));
                continue;
            }
            auto known = std::ranges::find(file.clips, name, &ClipData::name);
            // A changed clip keeps its position in the list. That order matters, because Play
            // without a name takes the first clip.
            if (known == file.clips.end())
                file.clips.push_back(ReadClip(node, nullptr));
            else
                *known = ReadClip(node, &*known);
        }
        return file;
    }
};

// Keyed by the path in lower case. A file that could not be loaded stays as a null entry, so it
// isn't tried again on each request.
Single<std::map<std::string, std::shared_ptr<const ClipFile>>> clipFiles;

}  // namespace

const ClipData* ClipFile::Find(std::string_view name) const {
    for (const ClipData& clip : clips)
        if (clip.name == name) return &clip;
    return nullptr;
}

std::shared_ptr<const ClipFile> LoadClips(const std::string& path) {
    // The entry exists before the file is read. Files that name each other through "like"
    // therefore end: the inner call finds the entry still null and returns it, and the reader
    // reports a missing file. Entries of a std::map stay where they are while such inner calls add
    // others.
    auto [entry, isNew] = clipFiles->try_emplace(Lower(path));
    if (isNew) {
        if (auto source = ContentFile::Load(path))
            entry->second = std::make_shared<ClipFile>(ClipReader{*source}.ReadAll());
    }
    return entry->second;
}

void DropUnusedClips() {
    // A count of 1 means that only the cache holds the file. Null entries have a count of 0 and go
    // too, so a file missing before is looked for again. Players keep theirs alive through their
    // own pointer.
    std::erase_if(*clipFiles, [](const auto& entry) { return entry.second.use_count() <= 1; });
}

// Playing ------------------------------------------------------------------------------------------------------------

/// What clips move: the place, turn and size of one object.
struct Clips::Bone {
    struct Pose {
        Vector3 place, scale = One;
        Quaternion turn;
    };
    Ref<Object> object;
    std::vector<const ClipData::Track*> tracks;  // by clip; null where a clip leaves the bone as the model has it
    bool moves = false, turns = false, scales = false;
    Pose model;  // as the model was made
    Pose still;  // what shows through while clips have less than full weight

    Pose Now() const { return {object->LocalPosition(), object->LocalScale(), object->LocalRotation()}; }
};

// Leaves weight and fade alone; the callers set them. A clip that runs backwards starts at its
// end.
static void StartClip(ClipState& state) {
    state.time = state.speed < 0 ? state.Length() : 0;
    state.enabled = true;
    state.ending = 0;
    state.wayBack = false;
}

static void StopClip(ClipState& state) {
    state.enabled = state.wayBack = false;
    state.time = state.weight = state.ending = state.fadeSpeed = 0;
}

static void Fade(ClipState& state, float to, float seconds) {
    if (state.fadeSpeed > 0 && state.fadeTo == to) return;  // asked again while it is on its way
    state.fadeTo = to;
    // The speed is chosen so that the fade takes the given time: from 0.4 to 1 in 0.3 seconds is 2
    // a second. The least distance keeps the speed above 0 even when the weight is already there,
    // because 0 means no fade and Advance would then never stop a clip that fades to 0.
    state.fadeSpeed = seconds > 0 ? std::max(std::abs(to - state.weight), 0.001f) / seconds : 0;
    if (seconds <= 0) state.weight = to;
}

void Clips::CrossFade(std::string_view name, float seconds) {
    ClipState* next = State(name);
    if (!next) return;
    // Only a clip that is not running is started, so a repeated call doesn't throw a running one
    // back to its start.
    if (!next->enabled) StartClip(*next);
    // Skipped when the clip has full weight and is meant to keep it. One that is fading out still
    // passes, even at full weight, because its target is 0.
    if (next->weight != 1 || next->fadeTo != 1) Fade(*next, 1, seconds);
    for (ClipState& other : states) {
        // Clips on other layers keep playing; a cross-fade is a matter of one layer.
        if (&other == next || other.layer != next->layer || !other.enabled) continue;
        if (seconds <= 0)
            StopClip(other);
        else
            Fade(other, 0, seconds);
    }
}

void Clips::Play(std::string_view name) {
    ClipState* next = name.empty() && !states.empty() ? &states.front() : State(name);
    if (!next) return;
    // The chosen clip is stopped along with its layer, which clears an old fade or blend-out
    // before it starts anew at full weight.
    for (ClipState& other : states)
        if (other.layer == next->layer) StopClip(other);
    StartClip(*next);
    next->weight = next->fadeTo = 1;
}

void Clips::Stop() {
    for (ClipState& state : states)
        StopClip(state);
    posing = false;  // what comes next starts from the pose that stays
}

void Clips::Stop(std::string_view name) {
    ClipState* state = State(name);
    if (!state) return;
    StopClip(*state);
    posing = false;
}

bool Clips::Playing() const {
    return std::any_of(states.begin(), states.end(), [](const ClipState& state) { return state.enabled; });
}

bool Clips::Playing(std::string_view name) const {
    const ClipState* state = const_cast<Clips*>(this)->State(name);
    return state && state->enabled;
}

ClipState* Clips::State(std::string_view name) {
    for (ClipState& state : states)
        if (state.Name() == name) return &state;
    return nullptr;
}

std::vector<ClipState>& Clips::States() {
    return states;
}

float Clips::Length(std::string_view name) const {
    const ClipData* clip = data ? data->Find(name) : nullptr;
    return clip ? clip->length : 0;
}

void Clips::SetFile(const std::string& path) {
    file = path;
    data = path.empty() ? nullptr : LoadClips(path);
    // The states point into the clip file, so they are rebuilt whenever the data changes, and
    // changes made to them by hand are lost.
    states.clear();
    if (data)
        for (const ClipData& clip : data->clips)
            states.push_back({.clip = &clip, .wrap = clip.wrap});
    // Before Loaded there are no bones to renew. Afterwards the old ones would hold tracks of the
    // former file.
    if (bound) Bind();
}

void Clips::Loaded() {
    Bind();
}

void Clips::Shown() {
    if (automatic) Play();
}

void Clips::Bind() {
    bound = true;
    bones.clear();
    parts.clear();
    std::map<std::string_view, Bone*> byName;
    for (size_t clip = 0; clip < states.size(); ++clip) {
        for (const ClipData::Track& track : states[clip].clip->tracks) {
            Bone*& bone = byName[track.bone];
            // One bone serves all clips that name it. An object that isn't found leaves the entry
            // null, so its tracks are passed over.
            if (!bone) {
                Object* moved = track.bone.empty() ? object : object->FindDeep(track.bone);
                if (!moved) continue;  // this skin lacks it
                bones.push_back(std::make_shared<Bone>());
                bone = bones.back().get();
                bone->object = moved;
                bone->tracks.resize(states.size());
                // Keys are relative to this pose, so it is taken when the bone is first bound.
                bone->model = bone->Now();
            }
            bone->tracks[clip] = &track;
            // Gathered over all clips: PoseBone writes just the parts of the transform that some
            // clip has keys for and leaves the others to whoever else sets them.
            bone->moves |= !track.place.empty();
            bone->turns |= !track.turn.empty();
            bone->scales |= !track.scale.empty();
        }
    }
}

/// Moves the clip's time on; false when a clip that plays once has come to its end.
static bool AdvanceTime(ClipState& state, float seconds) {
    // Time inside the clip needs no more than the step itself; reaching the length exactly already
    // counts as its end, while 0 is still inside.
    float length = state.Length();
    state.time += (state.wayBack ? -state.speed : state.speed) * seconds;
    if (state.time >= 0 && state.time < length) return true;
    bool atEnd = state.time >= length;
    switch (state.wrap) {
        case Wrap::Once:
            state.time = atEnd ? length : 0;
            // False only if the clip left on the side it was running towards: past the end with a
            // speed of 0 or more, or below 0 with a negative one. Left on the other side, say by a
            // time set below 0, it is put on the edge and plays on.
            return atEnd != (state.speed >= 0);
        case Wrap::Hold:
            state.time = Clamp(state.time, 0.0f, length);
            break;
        case Wrap::Loop:
            // Rounding down works both ways: with a length of 2, a time of 5 becomes 1 and -0.5
            // becomes 1.5.
            state.time = length > 0 ? state.time - std::floor(state.time / length) * length : 0;
            break;
        case Wrap::BackAndForth:
            // What ran over is mirrored: with a length of 2, a time of 2.3 becomes 1.7, and -0.3
            // becomes 0.3. The clamp covers a step longer than the clip.
            state.time = Clamp(atEnd ? 2 * length - state.time : -state.time, 0.0f, length);
            state.wayBack = !state.wayBack;
            break;
    }
    return true;
}

// Turns the states into the weighted parts of this frame's pose. A state counts while it is
// enabled or blending out; one that was merely disabled by hand adds nothing.
void Clips::Advance(float seconds) {
    parts.clear();
    for (size_t i = 0; i < states.size(); ++i) {
        ClipState& state = states[i];
        float share = 1;
        if (state.enabled) {
            if (state.fadeSpeed > 0) {
                float step = state.fadeSpeed * seconds, left = state.fadeTo - state.weight;
                bool there = std::abs(left) <= step;
                state.weight = there ? state.fadeTo : state.weight + (left > 0 ? step : -step);
                if (there) state.fadeSpeed = 0;
                // A clip faded out completely stops here, so AdvanceTime below no longer moves it.
                if (there && state.fadeTo == 0) StopClip(state);
            }
            if (state.enabled && !AdvanceTime(state, seconds)) {
                // The clip is over but keeps its weight and time, so its last pose is shown in
                // full this frame and blends out from the next one on.
                state.enabled = false;
                state.fadeSpeed = 0;
                state.ending = EndingSeconds;
            }
        } else if (state.ending > 0) {
            state.ending -= seconds;
            // With 0.15 of the 0.2 seconds left, the clip still has three quarters of its weight.
            share = state.ending / EndingSeconds;
            if (state.ending <= 0) state.weight = state.ending = 0;
        }
        float weight = state.weight * share;
        if (weight > 0 && (state.enabled || state.ending > 0))
            parts.push_back({static_cast<int>(i), state.layer, weight});
    }
    // PoseBone needs the parts of a layer side by side and low layers first. A stable sort keeps
    // the file's order within a layer.
    std::stable_sort(parts.begin(), parts.end(), [](const Part& a, const Part& b) { return a.layer < b.layer; });
    Pose();
}

/// Straight between two rotations: for small turns it looks the same as `Slerp`, at a quarter of the time.
static Quaternion Between(Quaternion a, Quaternion b, float t) {
    float cosine = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
    // The cosine belongs to half the angle, so 0.9 is a turn of about 52 degrees. Wider turns go
    // to Slerp, and so do quaternions of opposite sign, whose cosine is negative.
    if (cosine < 0.9f) return Slerp(a, b, t);
    Quaternion q{a.x + (b.x - a.x) * t, a.y + (b.y - a.y) * t, a.z + (b.z - a.z) * t, a.w + (b.w - a.w) * t};
    float scale = 1 / std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
    return {q.x * scale, q.y * scale, q.z * scale, q.w * scale};
}

/// The value between the keys around that time.
template <class Value, class Between>
static Value Sample(const std::vector<ClipData::Key>& keys, float time, Value ClipData::Key::*value, Between between) {
    // Needs at least one key; PoseBone checks for that. Before the first key and after the last
    // one, the value of that key holds.
    size_t next = 0;
    while (next < keys.size() && keys[next].time <= time)
        ++next;
    if (next == 0) return keys.front().*value;
    if (next == keys.size()) return keys.back().*value;
    const ClipData::Key &a = keys[next - 1], &b = keys[next];
    // The key after is later than the time and the key before is not, so the divisor is above 0
    // even where keys share a time. Between keys at 1 and 3, a time of 1.5 gives 0.25.
    return between(a.*value, b.*value, (time - a.time) / (b.time - a.time));
}

void Clips::Pose() {
    // Time, fades and ends of clips have moved on by now; a run that is never seen saves just the
    // work on the bones.
    if (App::Unseen()) return;
    for (const auto& bone : bones) {
        if (!bone->object || parts.empty()) continue;
        // When posing begins, the present pose is kept as what shows through. With no parts left
        // the bones are not touched, so they stay in the last pose.
        if (!posing) bone->still = bone->Now();
        PoseBone(*bone);
    }
    posing = !parts.empty();
}

// Each layer is mixed from its own clips first and then laid over what lies below it. The object
// is written once, at the end.
void Clips::PoseBone(Bone& bone) const {
    auto blend = [](const Bone::Pose& a, const Bone::Pose& b, float t) -> Bone::Pose {
        if (t >= 1) return b;
        return {Lerp(a.place, b.place, t), Lerp(a.scale, b.scale, t), Between(a.turn, b.turn, t)};
    };
    auto places = [](Vector3 a, Vector3 b, float t) { return Lerp(a, b, t); };

    Bone::Pose pose = bone.still;
    const int lowest = parts.front().layer;
    for (size_t i = 0; i < parts.size();) {
        const int layer = parts[i].layer;
        Bone::Pose layerPose;
        float total = 0;
        for (; i < parts.size() && parts[i].layer == layer; ++i) {
            const ClipData::Track* track = bone.tracks[static_cast<size_t>(parts[i].state)];
            // On the lowest layer a clip without a track for this bone leads it back to the
            // model's pose. Higher layers leave such a bone to the ones below.
            if (!track && layer != lowest) continue;  // only the lowest layer leads what its clips don't name
            const float time = states[static_cast<size_t>(parts[i].state)].time;
            Bone::Pose own = bone.model;
            // Keys are changes to the model's pose: places are added, turns are applied after the
            // model's own turn, and sizes are multiplied.
            if (track && !track->place.empty()) own.place += Sample(track->place, time, &ClipData::Key::value, places);
            if (track && !track->turn.empty())
                own.turn = own.turn * Sample(track->turn, time, &ClipData::Key::rotation, Between);
            if (track && !track->scale.empty())
                own.scale = Scaled(own.scale, Sample(track->scale, time, &ClipData::Key::value, places));
            total += parts[i].weight;
            // A running average: with weights 0.3 and 0.6 the shares are 1 and then two thirds,
            // which leaves one third for the first. The first share of 1 also replaces the empty
            // starting pose.
            layerPose = blend(layerPose, own, parts[i].weight / total);
        }
        // The layer covers by its summed weight: 0.25 shows a quarter of it, and 1 or more hides
        // what is below.
        if (total > 0) pose = blend(pose, layerPose, total);
        // At full weight the lowest layer becomes the pose that shows through later, so a clip
        // that then fades out blends from there and not from a pose before it. Higher layers are
        // not in it yet.
        if (layer == lowest && total > 0.999f) bone.still = pose;
    }
    if (bone.moves) bone.object->SetLocalPosition(pose.place);
    if (bone.turns) bone.object->SetLocalRotation(pose.turn);
    if (bone.scales) bone.object->SetLocalScale(pose.scale);
}

}  // namespace engine
