#include "engine/system/Http.h"

#include <curl/curl.h>
#include <openssl/ssl.h>

#include <algorithm>
#include <chrono>
#include <mutex>
#include <thread>

#include "engine/base/Post.h"
#include "engine/base/Ref.h"
#include "engine/base/Text.h"

namespace engine {

namespace {

using Time = std::chrono::steady_clock::time_point;

constexpr int MaxRedirects = 10;
constexpr int IdleMilliseconds = 600'000, BusyMilliseconds = 100;

bool IsSecure(std::string_view url) {
    return Lower(url.substr(0, 8)) == "https://";
}

/// A proxy of the machine's settings does not know its own servers.
bool IsOnThisMachine(std::string_view url) {
    const std::string_view host = url.substr(url.find("://") + 3);
    return host.starts_with("127.") || host.starts_with("localhost");
}

/// A server that proves a name of its own, wherever it is.
struct Familiar {
    std::string address, certificates, name;
};

/// One transfer on the network thread. What it finds out is handed to the `Transfer` on the main thread.
struct Job {
    std::shared_ptr<Transfer> transfer;
    std::function<void()> finished;  // on the main thread, before those who wait go on

    std::string url, text, error;
    std::string certificates;  // file of those to trust; empty: the system's
    std::string name;          // of a familiar server; empty for others
    int redirects = 0;
    long status = 0;
    Time begun, lastByte;
    char problem[CURL_ERROR_SIZE] = "";
    std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> handle{nullptr, &curl_easy_cleanup};
    std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> headers{nullptr, &curl_slist_free_all},
        way{nullptr, &curl_slist_free_all};

    void Prepare();
    std::string CallByName();
    bool FollowsRedirect();
    void Complete();
};

size_t TakeText(char* bytes, size_t, size_t count, void* of) {
    Job& job = *static_cast<Job*>(of);
    // Checked before appending, so the text never grows beyond the limit: with a limit of 100 and
    // 90 bytes taken, a piece of 11 ends the transfer. The error set here is kept by `Done` in
    // place of curl's own.
    if (static_cast<int64_t>(job.text.size() + count) > job.transfer->request.longest) {
        job.error = "the answer is too long";
        return CURL_WRITEFUNC_ERROR;
    }
    job.text.append(bytes, count);
    job.lastByte = std::chrono::steady_clock::now();
    return count;
}

size_t TakeHeader(char*, size_t, size_t count, void* job) {
    static_cast<Job*>(job)->lastByte = std::chrono::steady_clock::now();
    return count;
}

int TakeProgress(void* job, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t) {
    if (total > 0) static_cast<Job*>(job)->transfer->progress = static_cast<float>(now) / static_cast<float>(total);
    return 0;
}

/// A server that is known by its certificate stays known, however wrong this machine's clock is or its own once was.
CURLcode IgnoreDates(CURL*, void* context, void*) {
    X509_VERIFY_PARAM_set_flags(SSL_CTX_get0_param(static_cast<SSL_CTX*>(context)), X509_V_FLAG_NO_CHECK_TIME);
    return CURLE_OK;
}

// Sets up the handle on the network thread. curl copies the strings given as options but neither
// the body nor the header lists, so those stay in the job or its transfer while the handle is in
// use.
void Job::Prepare() {
    const WebRequest& request = transfer->request;
    handle.reset(curl_easy_init());
    const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(handle.get(), option, value); };
    set(CURLOPT_PRIVATE, this);
    set(CURLOPT_URL, url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_CONNECTTIMEOUT, 0L);  // the thread's own patience ends it
    set(CURLOPT_ERRORBUFFER, problem);
    set(CURLOPT_WRITEFUNCTION, &TakeText);
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_HEADERFUNCTION, &TakeHeader);
    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_XFERINFOFUNCTION, &TakeProgress);
    set(CURLOPT_XFERINFODATA, this);
    if (IsOnThisMachine(url)) set(CURLOPT_PROXY, "");
    if (!certificates.empty()) {
        set(CURLOPT_CAINFO, certificates.c_str());
        set(CURLOPT_CAPATH, nullptr);
    }
    if (request.post) {
        set(CURLOPT_POST, 1L);
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
        set(CURLOPT_POSTFIELDS, request.body.data());
    }
    curl_slist* list = curl_slist_append(nullptr, "Expect:");  // the body follows at once
    for (const auto& [name, value] : request.headers)
        list = curl_slist_append(list, (name + ": " + value).c_str());
    if (!name.empty()) {
        set(CURLOPT_SSL_CTX_FUNCTION, &IgnoreDates);
        list = curl_slist_append(list, CallByName().c_str());
    }
    headers.reset(list);
    set(CURLOPT_HTTPHEADER, list);
}

/// Asks for the familiar server by its name, on the way to its address; gives the line that tells it the address.
std::string Job::CallByName() {
    // With the address "box:7700" and the name "game", a request for "box:7700/list" goes out for
    // "game:7700/list", and the connect line is "game:7700:box:7700". The certificate is thus
    // checked against the name, while the connection goes to the address. The address must have a
    // port, since the port is cut from its colon on.
    const size_t begin = url.find("://") + 3, end = std::min(url.find('/', begin), url.size());
    const std::string address = url.substr(begin, end - begin), port = address.substr(address.find(':'));
    const std::string named = url.substr(0, begin) + name + port + url.substr(end);
    curl_easy_setopt(handle.get(), CURLOPT_URL, named.c_str());
    way.reset(curl_slist_append(nullptr, (name + port + ":" + address).c_str()));
    curl_easy_setopt(handle.get(), CURLOPT_CONNECT_TO, way.get());
    constexpr long longest = 3 * 60 * 60;  // seconds between two questions; a new line would come too late for a server
    curl_easy_setopt(handle.get(), CURLOPT_MAXAGE_CONN, longest);  // that ends with its last one
    return "Host: " + address;
}

/// Prepares the next address when the answer names one.
bool Job::FollowsRedirect() {
    // curl is not told to follow redirects itself; it reports the target here, or null when there
    // is none.
    const char* next = nullptr;
    curl_easy_getinfo(handle.get(), CURLINFO_REDIRECT_URL, &next);
    if (!next) return false;
    if (transfer->request.post) {
        error = "a POST was redirected";
    } else if (!IsWebAddress(next) || (IsSecure(url) && !IsSecure(next))) {
        error = "redirected to an address that is not allowed";
    } else if (++redirects > MaxRedirects) {
        // The tenth redirect is still followed, the eleventh is not.
        error = "redirected too often";
    } else {
        // `next` belongs to the handle, so it is copied before the handle is changed; the text of
        // the redirecting answer is dropped.
        url = next;
        text.clear();
        curl_easy_setopt(handle.get(), CURLOPT_URL, url.c_str());
        return true;
    }
    return false;
}

void FinishTransfer(Transfer& transfer, const std::function<void()>& finished) {
    if (transfer.status >= 400 && transfer.error.empty()) transfer.error = Format("HTTP {0}", transfer.status);
    if (transfer.error.empty()) transfer.progress = 1;
    if (finished) finished();
    transfer.Finish();
}

void Job::Complete() {
    transfer->status = static_cast<int>(status);
    transfer->text = std::move(text);
    transfer->error = std::move(error);
    const auto call = std::exchange(finished, nullptr);  // goes here: what it owns belongs to the main thread
    FinishTransfer(*transfer, call);
}

/// The thread that moves all transfers. It ends, and they with it, when the application object does.
class Network {
public:
    Network() {
        // Being static, it runs once per process, also when a later `Network` is made.
        static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
        static_cast<void>(ready);
        multi = curl_multi_init();
        thread = std::thread([this] { Run(); });
    }
    ~Network() {
        // The flag is set before the wakeup, so the loop sees it when the poll returns. After the
        // join the thread no longer uses the handles, and they leave `multi` before it is cleaned
        // up. Transfers still on their way are dropped without finishing.
        stops = true;
        curl_multi_wakeup(multi);
        thread.join();
        for (const auto& job : jobs)
            curl_multi_remove_handle(multi, job->handle.get());
        jobs.clear();
        curl_multi_cleanup(multi);
    }

    void Start(std::shared_ptr<Transfer> transfer, std::function<void()> finished) {
        auto job = std::make_shared<Job>();
        job->url = transfer->request.url;
        job->transfer = std::move(transfer);
        job->finished = std::move(finished);
        // Settings are copied into the job here, on the main thread, so the network thread need
        // not read them.
        job->certificates = certificates;
        // The slash after the address keeps "box:77" from matching "box:7700".
        for (const Familiar& server : familiar)
            if (job->url.starts_with("https://" + server.address + "/")) {
                job->certificates = server.certificates;
                job->name = server.name;
            }
        if (!IsWebAddress(job->url)) {
            job->error = "not a web address: " + job->url;
            // Posted rather than completed here, so the caller has the transfer before `finished`
            // runs.
            return Post([job] { job->Complete(); });
        }
        {
            const std::lock_guard hold(lock);
            added.push_back(std::move(job));
        }
        // A wakeup sent while the thread is not polling ends its next poll, so the job does not
        // wait for the idle time of ten minutes.
        curl_multi_wakeup(multi);
    }

    std::atomic<float> patience = 30;  // seconds
    std::string certificates;          // main thread only
    std::vector<Familiar> familiar;    // likewise

private:
    void Run();
    void TakeAdded();
    void Done(CURL* handle, CURLcode result);
    void End(std::shared_ptr<Job> job);

    CURLM* multi;
    std::atomic<bool> stops = false;
    std::vector<std::shared_ptr<Job>> jobs;  // on their way
    std::mutex lock;
    std::vector<std::shared_ptr<Job>> added;  // guarded by `lock`
    std::thread thread;
};

void Network::Run() {
    while (!stops) {
        TakeAdded();
        int running = 0, left = 0;
        curl_multi_perform(multi, &running);
        while (const CURLMsg* message = curl_multi_info_read(multi, &left))
            if (message->msg == CURLMSG_DONE) Done(message->easy_handle, message->data.result);

        const Time now = std::chrono::steady_clock::now();
        const std::chrono::duration<float> longest(patience.load());
        // Backwards, because `End` erases from `jobs`; the copied pointer keeps the job alive
        // meanwhile.
        for (size_t i = jobs.size(); i-- > 0;) {
            const std::shared_ptr<Job> job = jobs[i];
            // With 30 s of patience a GET whose last byte came at 25 s has until 55 s; a POST ends
            // 30 s after it began, whatever has arrived.
            if (now - (job->transfer->request.post ? job->begun : job->lastByte) < longest) continue;
            job->error = "no answer in time";
            End(job);
        }
        // While jobs run, the poll ends after 100 ms at the latest, so that patience is checked
        // even when no bytes come.
        curl_multi_poll(multi, nullptr, 0, jobs.empty() ? IdleMilliseconds : BusyMilliseconds, nullptr);
    }
}

void Network::TakeAdded() {
    std::vector<std::shared_ptr<Job>> next;
    {
        const std::lock_guard hold(lock);
        next.swap(added);
    }
    for (auto& job : next) {
        job->begun = job->lastByte = std::chrono::steady_clock::now();
        job->Prepare();
        curl_multi_add_handle(multi, job->handle.get());
        jobs.push_back(std::move(job));
    }
}

void Network::Done(CURL* handle, CURLcode result) {
    const auto found = std::ranges::find(jobs, handle, [](const auto& job) { return job->handle.get(); });
    if (found == jobs.end()) return;
    const std::shared_ptr<Job> job = *found;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &job->status);
    if (result != CURLE_OK) {
        // The callback's own reason comes first, then curl's detailed text, then its general one.
        if (job->error.empty()) job->error = job->problem[0] ? job->problem : curl_easy_strerror(result);
    } else if (job->FollowsRedirect()) {
        // Removing and adding the same handle starts it again with the new address; `begun` and
        // `lastByte` are not reset.
        curl_multi_remove_handle(multi, handle);
        curl_multi_add_handle(multi, handle);
        return;
    }
    End(job);
}

void Network::End(std::shared_ptr<Job> job) {
    curl_multi_remove_handle(multi, job->handle.get());
    std::erase(jobs, job);
    job->handle.reset();
    Post([job = std::move(job)] { job->Complete(); });
}

Single<Network> network;
Single<std::function<bool(Transfer&)>> answers;

std::shared_ptr<Transfer> Begin(WebRequest request, std::function<void()> finished) {
    auto transfer = std::make_shared<Transfer>();
    transfer->request = std::move(request);
    if (!answers.Made()) {
        network->Start(transfer, std::move(finished));
        return transfer;
    }
    Post([transfer, finished = std::move(finished)] {
        if (answers.Made() && *answers && (*answers)(*transfer)) {
            FinishTransfer(*transfer, finished);
        } else {
            network->Start(transfer, finished);
        }
    });
    return transfer;
}

}  // namespace

bool IsWebAddress(std::string_view url) {
    const size_t scheme = url.find("://");
    const std::string name = Lower(url.substr(0, scheme));
    if (scheme == url.npos || (name != "http" && name != "https")) return false;
    // The host must not be empty, which also rules out a path, port or user mark right after the
    // scheme; spaces and control characters are refused anywhere behind it.
    const std::string_view rest = url.substr(scheme + 3);
    return !rest.empty() && std::string_view("/?#:@").find(rest.front()) == rest.npos &&
           std::ranges::none_of(rest, [](unsigned char c) { return c <= ' ' || c == 127; });
}

std::shared_ptr<Transfer> Get(const std::string& url, std::function<void()> finished) {
    return Begin({.url = url}, std::move(finished));
}

std::shared_ptr<Transfer> Send(WebRequest request, std::function<void()> finished) {
    return Begin(std::move(request), std::move(finished));
}

void SetWebPatience(float seconds) {
    // The thread reads this in each pass, so it holds for transfers under way too.
    network->patience = seconds;
}

void SetWebCertificates(const std::string& file) {
    // Jobs take this when they start; those already started keep what they have.
    network->certificates = file;
}

void TrustServer(const std::string& address, const std::string& file, const std::string& name) {
    std::erase_if(network->familiar, [&](const Familiar& server) { return server.address == address; });
    network->familiar.push_back({address, file, name});
}

void SetWebAnswers(std::function<bool(Transfer&)> answer) {
    *answers = std::move(answer);
}

}  // namespace engine
