/*
 * Drives the download queue through the `Platform` calls of the page, with a scripted network in
 * place of the portal. `request` queues a file, `serve` or `answerWith` decides what the network
 * sends, and `status` reads the outcome back. Downloads run in the background, so a test waits for
 * a state before it takes the next step. Replies have to be set up before the call that starts a
 * download, because an online queue fetches at once. The last table checks `safePath` directly.
 */
import { strToU8, zipSync } from "fflate";
import { expect, test, vi } from "vitest";
import { answerWith, phone, restartPhone } from "../test/phone";
import { saveRecord } from "../test/records";
import { safePath } from "./files";

const VIDEO = "video/videos/volcano_480.mp4";

function request(changes: object = {}): void {
  const common = { objectid: "10", objecttype: "resource", serverurl: "http://school.test/file", localurl: VIDEO };
  const content = { message: "Volcano downloaded successfully", youtubeid: "1", format: 480, type: "content" };
  // Later spreads win, so `changes` can replace any default. The default type `content` matters:
  // pausing, resuming and cancelling find downloads of that role alone, and a failed one shows its
  // toast just for that role.
  Platform.downloadFile(JSON.stringify({ ...common, ...content, ...changes }));
}

function status(version = ""): { filestatus: string; version: string; youtubeid: string } {
  // The version passed in is compared with the stored one: after a download with `youtubeid` 1,
  // asking with "1" gives "new" and with "2" gives "old".
  return JSON.parse(Platform.isContentAvailable("10", version, 480, "hybrid", "video"));
}

/** Sends the bytes from the one that is asked for, and breaks off after so many. */
function serve(bytes: Uint8Array<ArrayBuffer>, breakAfter = bytes.length): number[] {
  // The caller gets this same array, and it fills as fetches come in, so it can be checked after
  // the download has ended.
  const starts: number[] = [];
  phone.fetched = async (_url, from) => {
    starts.push(from);
    let sent = from;
    const body = new ReadableStream<Uint8Array>({
      pull(stream) {
        // The end is tested before the break. With the default `breakAfter` both limits are equal,
        // and the stream has to close instead of failing.
        if (sent >= bytes.length) stream.close();
        else if (sent >= breakAfter) stream.error(new Error("The network is gone"));
        else {
          stream.enqueue(bytes.slice(sent, sent + 100_000));
          sent += 100_000;
        }
      },
    });
    // The length covers the rest alone, as in a real partial reply. Resuming at 600,000 of 900,000
    // announces 300,000, and the queue adds what it already has to get the total.
    const headers = { "content-length": String(bytes.length - from), "content-type": "video/mp4" };
    // A 200 makes the queue drop its pieces and start over, so a resumed fetch has to be answered
    // with 206.
    return new Response(body, { status: from > 0 ? 206 : 200, headers });
  };
  return starts;
}

test("a download goes on after a lost network and a restart, then counts as present in its version", async () => {
  const bytes = new Uint8Array(900_000).fill(7);
  Platform.addOrUpdateCourseDownloadStatus("2", 1);
  serve(bytes, 600_000);
  request({ courseid: "2" });
  // The same item and version is already queued, so this adds no second order. The single toast
  // and `totalfileAdded: 1` below depend on that.
  request({ courseid: "2" });
  // Chunks of 100,000 bytes are kept once they reach 262,144, so normally at 300,000 and again at
  // 600,000. The break comes right after a kept piece and costs no bytes.
  await vi.waitFor(() => expect(Platform.getDownloadFileProgress(VIDEO, "10", "1")).toBe("600000-900000"));
  expect(status()).toMatchObject({ filestatus: "In Progress" });
  await vi.waitFor(() => expect(Platform.getFileDownloadStatus(VIDEO)).toBe(0));

  restartPhone();
  // The new network is in place before `phone.start()`, or the resumed download would meet the one
  // that breaks off.
  const starts = serve(bytes);
  phone.start();
  await vi.waitFor(() =>
    expect(status("1")).toEqual({ filestatus: "Available", version: "new", youtubeid: "1", type: "video/mp4" }),
  );
  expect(starts).toEqual([600_000]);
  expect(status("2").version).toBe("old");
  expect(Platform.getDownloadFileProgress(`/${VIDEO}`)).toBe("900000-900000");
  expect(phone.shown.toasts).toEqual(["Volcano downloaded successfully"]);
  expect(JSON.parse(Platform.getAllDownloadStatusByCourse())).toEqual([
    { courseid: "2", totalfileAdded: 1, totalfiledownloaded: 1 },
  ]);

  Platform.deleteFileFromInternalMemory("10");
  expect(status().filestatus).toBe("Not Available");
});

test("a paused download waits, a cancelled one is gone, a refused one says so", async () => {
  phone.online = false;
  request();
  // Offline, the request stays queued without a fetch. Pausing it before the network returns is
  // what keeps `phone.requests` empty.
  Platform.pauseDownload("10");
  phone.online = true;
  expect(Platform.getFilePauseState("10")).toBe(true);
  expect(phone.requests).toEqual([]);
  Platform.cancelDownloads("10");
  expect(status().filestatus).toBe("Not Available");

  answerWith("/file", () => ({ status: 404 }));
  request();
  await vi.waitFor(() => expect(phone.shown.toasts).toEqual(["This file can't be downloaded."]));
  expect(status().filestatus).toBe("Not Available");
});

test("a package is unpacked beside itself, never outside, and its questions can be read at once", async () => {
  // Seen from `video/10`, the second name leads to `x.quiz` at the root, which is the path that is
  // read below and has to be empty.
  const files = { "10_5.quiz": strToU8("[1]"), "../../x.quiz": strToU8("[2]"), "pictures/a.svg": strToU8("<svg/>") };
  answerWith("/file", () => ({ data: zipSync(files) }));
  request({ localurl: "video/10/10_5.zip", youtubeid: "5" });
  await vi.waitFor(() => expect(status("5").version).toBe("new"));
  expect(Platform.isFilePresentInDocRoot("/video/10/10_5.zip")).toBe(true);
  expect(Platform.getDataFromInternalFileSystem("/video/10/10_5.quiz")).toBe("[1]");
  expect(Platform.getDataFromInternalFileSystem("/x.quiz")).toBe("");
  Platform.deleteFileFromDocRoot("/video/10/10_5.zip");
  expect(Platform.getDataFromInternalFileSystem("/video/10/10_5.quiz")).toBe("");
});

test("packages get files of packages, and of no other download", async () => {
  for (const [nid, type] of [
    ["10", "HTML5"],
    ["11", "Document"],
  ]) {
    saveRecord("workout", nid, { nid, type });
    await phone.files.write(`video/${nid}/a.txt`, new Blob(["text"]));
  }
  const paths = ["video/10/a.txt", "video/11/a.txt", "video/10/../11/a.txt", "video/10/%2e%2e/11/a.txt"];
  // The last two paths lead from the HTML5 package into item 11, one of them with encoded dots.
  // The one size, 4, is the length of "text".
  const files = await Promise.all(paths.map(phone.packageFile));
  expect(files.map((file) => file?.size)).toEqual([4, undefined, undefined, undefined]);
});

test("a package that finds no room leaves nothing behind", async () => {
  const files = { "10_5.quiz": strToU8("[1]"), "b.svg": strToU8("<svg/>"), "c.svg": strToU8("<svg/>") };
  // The real `write` is taken out first, because the replacement passes the other files on to it
  // and would otherwise call itself.
  const { write } = phone.files;
  phone.files.write = (path, data) =>
    path.endsWith("b.svg") ? Promise.reject(new DOMException("", "QuotaExceededError")) : write(path, data);
  answerWith("/file", () => ({ data: zipSync(files) }));
  request({ localurl: "video/10/10_5.zip", youtubeid: "5" });
  // A full storage ends the download at the first failure, without another try, so the toast comes
  // once.
  await vi.waitFor(() => expect(phone.shown.toasts).toEqual([expect.stringContaining("storage is full")]));
  expect(await phone.files.read("video/10/10_5.quiz")).toBeUndefined();
  expect(Platform.getDataFromFileSystem("video/10/10_5.quiz")).toBe("");
});

test("a file counts for every item that has asked for it and goes with the last", async () => {
  serve(new Uint8Array(1000));
  const isThere = (nid: string) => Platform.isFileAvailableInInternalMemory(nid);
  request();
  // This joins the download that is still under way, whose orders are read when the file is kept.
  // Item 12 asks after that, so both the early and the late way of sharing are covered.
  request({ objectid: "11" });
  await vi.waitUntil(() => isThere("11"));
  request({ objectid: "12" });
  await vi.waitUntil(() => isThere("12"));
  Platform.deleteFileFromInternalMemory("12");
  Platform.deleteFileFromInternalMemory("11");
  expect(["10", "11", "12"].map(isThere)).toEqual([true, false, false]);
  Platform.deleteFileFromInternalMemory("10");
  expect(Platform.isFilePresentInDocRoot(VIDEO)).toBe(false);
});

/** Lets the present try fail, and begins the next without its rest. */
async function tryAgain(path: string, prepare: () => void): Promise<void> {
  // Status 0 means that the try is over. Resuming then clears the five-second rest, which would
  // outlast the one second that vitest waits by default. `prepare` goes first because resuming
  // fetches immediately.
  await vi.waitUntil(() => Platform.getFileDownloadStatus(path) === 0);
  prepare();
  Platform.resumeDownload("10");
}

test.each([
  ["a busy portal", 503],
  ["a session that is over", 403],
])("%s costs a half-done download nothing", async (_fault, status) => {
  const bytes = new Uint8Array(900_000);
  serve(bytes, 600_000);
  request();
  await tryAgain(VIDEO, () => {
    phone.fetched = async () => new Response("", { status });
  });
  await vi.waitUntil(() => Platform.getFileDownloadStatus(VIDEO) === 0);
  // Neither 503 nor 403 counts as a refusal, and neither resets the pieces, so the progress stays
  // where the first try left it.
  expect(Platform.getDownloadFileProgress(VIDEO)).toBe("600000-900000");
});

test("a package that has arrived broken is fetched anew", async () => {
  const [localurl, whole] = ["video/10/10_5.zip", zipSync({ "10_5.quiz": strToU8("[1]") })];
  // A zip has its directory at the end, so the first 40 bytes can't be unpacked. One such fault is
  // below the limit of three. The pieces are dropped too, or the next try would find the file
  // complete and unpack the same bytes again.
  answerWith("/file", () => ({ data: whole.slice(0, 40) }));
  request({ localurl });
  await tryAgain(localurl, () => answerWith("/file", () => ({ data: whole })));
  await vi.waitFor(() => expect(Platform.getDataFromFileSystem("video/10/10_5.quiz")).toBe("[1]"));
});

test.each([
  ["try again later", async () => new Response("<html>", { headers: { "content-type": "text/html" } })],
  ["storage is full", () => Promise.reject(new DOMException("", "QuotaExceededError"))],
])("a page in place of a video, or no room for it, ends the download: %s", async (text, fetched) => {
  phone.fetched = fetched;
  request();
  // Both cases end at the first try: an HTML reply for an `.mp4` path is refused, and a
  // `QuotaExceededError` counts as full storage even when the fetch throws it.
  await vi.waitFor(() => expect(phone.shown.toasts).toEqual([expect.stringContaining(text)]));
  expect(status().filestatus).toBe("Not Available");
});

test("a video brings its captions", async () => {
  const filepath = "http://school.test/captions";
  // The captions' version joins `nid` and `changed`, here 77 and 3 to `77_3`, which is also the
  // name of the `.srt` file.
  saveRecord("workout", "10", { nid: "10", captions: [{ nid: "77", changed: "3", filepath }] });
  answerWith("/file", () => ({ data: "video" }));
  answerWith("/captions", () => ({ data: "captions" }));
  request();
  const captions = (): string => Platform.isContentAvailable("77", "77_3", 480, "hybrid", "clipping_caption");
  await vi.waitFor(() => expect(JSON.parse(captions())).toMatchObject({ filestatus: "Available", youtubeid: "77_3" }));
  expect(Platform.isFilePresentInDocRoot("video/77/77_3.srt")).toBe(true);
});

test.each([
  ["/video/7/a%20b.jpg", "video/7/a b.jpg"],
  [`${Platform.getDataFolder()}//sites/x.png`, "sites/x.png"],
  ["content.toc", "content.toc"],
  ["", undefined],
  ["/", undefined],
  ["/video", undefined],
  [Platform.getDataFolder(), undefined],
  ["video/../../x.jpg", undefined],
  ["video/%2e%2e/x.jpg", undefined],
  ["video\\..\\x.jpg", undefined],
])("path %j is kept as %j", (path, safe) => {
  // An undefined path keeps a request out of the queue. Encoded dots and backslashes are refused
  // like plain `..`, and so is a bare folder, while the single name `content.toc` passes.
  expect(safePath(path)).toBe(safe);
});
