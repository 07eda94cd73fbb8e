import { strToU8, zipSync } from "fflate";
import { afterEach, expect, test, vi } from "vitest";
import { open, startPage, startSignedIn } from "../../../test/app";
import { message, press, text } from "../../../test/page";
import { air, phone, takeAnotherPhone } from "../../../test/phone";
import { saveRecord } from "../../../test/records";
import { CONTROLLER } from "../../core/controller";
import type { AirQuestion, AirReply } from "../../host/air";
import type { DownloadRequest } from "../../host/contract";

const DEVICE = "rosa-zolvane";
const VIDEO = "video/videos/volcano_480.mp4";
const COMPLETE = "Synchronization Complete";

let closeSender = (): void => {};
afterEach(() => closeSender());

/** Lets the present phone download a file from the portal. */
async function download(nid: string, path: string, data: BlobPart, more: Partial<DownloadRequest> = {}, type = "") {
  const bytes = await new Blob([data]).arrayBuffer();
  phone.fetched = async () => new Response(bytes, { headers: { "content-type": type } });
  const request = { objectid: nid, serverurl: "http://school.test/file", youtubeid: "1", type: "content", ...more };
  Platform.downloadFile(JSON.stringify({ ...request, localurl: path }));
  await vi.waitUntil(() => Platform.getFileDownloadStatus(path) === 2);
}

const zip = (files: Record<string, string>) =>
  zipSync(Object.fromEntries(Object.entries(files).map(([name, content]) => [name, new Uint8Array(strToU8(content))])));
const stored = async (path: string) => (await phone.files.read(path))?.text();
const versionOf = (nid: string) => JSON.parse(Platform.isContentAvailable(nid, "", 480, "hybrid", "video")).youtubeid;

/** The present phone sends, and the test goes on with another, offline. */
function changePhones() {
  const sender = takeAnotherPhone();
  sender.Platform.createWiFiHotSpot("rosa");
  closeSender = () => sender.Platform.disableWiFiHotSpot("rosa@school.test");
  startPage();
  return sender;
}

async function receive(): Promise<void> {
  phone.online = false;
  expect(Platform.connectToPeerServer(DEVICE)).toBe(true);
  await open("FileTransfer", DEVICE);
}

const outcome = () => vi.waitUntil(message);

/** Runs when a later piece of a file is asked for. */
function midway(run: () => void): void {
  const { send } = air;
  air.send = (request, then) => {
    if (request.from) {
      air.send = send;
      run();
    }
    send(request, then);
  };
}

test("every kind of file goes to where the app opens it, and nothing private goes with it", async () => {
  const film = Uint8Array.from({ length: 2_500_000 }, (_, index) => index % 251);
  startSignedIn();
  await download("10", VIDEO, film);
  await download("11", VIDEO, film);
  await download("10", "video/10/own picture.jpg", "poster", { type: "poster" });
  await download("20", "video/documents/leaves.zip", "%PDF", {}, "application/pdf");
  await download("30", "video/30/30_5.zip", zip({ "30_5.quiz": "{}", "shapes/a flag.svg": "flag" }));
  await download("3", "sites/default/files/maths #1.svg", "maths", { type: "none" });
  await download("", "sites/default/files/users/rosa.png", "face", { type: "none" });
  await Platform.takePhoto("http://school.test/sites/default/files/askexpertimages/photo.png");
  const sender = changePhones();

  startSignedIn("second@school.test");
  const { session } = phone.requests.at(-1) ?? {};
  const spies = [vi.spyOn(air, "now"), vi.spyOn(air, "send")];
  await receive();
  expect(JSON.parse(sender.Platform.getConnectedPeerList())).toHaveLength(1);
  expect(await outcome()).toBe(COMPLETE);
  expect(text("#filetransfer p")).toBe("6 out of 6 file(s) completed");

  expect(["10", "11", "20", "30"].map(versionOf)).toEqual(["1", "1", "1", "1"]);
  const arrived = await (await phone.files.read(VIDEO))?.arrayBuffer();
  expect(Buffer.from(arrived ?? new ArrayBuffer()).equals(film)).toBe(true);
  const paths = ["10/own picture.jpg", "documents/leaves.pdf", "30/shapes/a flag.svg"].map((path) => `video/${path}`);
  expect(await Promise.all(paths.map(stored))).toEqual(["poster", "%PDF", "flag"]);
  expect(Platform.getDataFromFileSystem("video/30/30_5.quiz")).toBe("{}");
  expect(await stored("sites/default/files/maths #1.svg")).toBe("maths");

  const said = spies.flatMap(({ mock }) => mock.calls.map(([request]) => request));
  expect(said.filter(({ address }) => address?.startsWith("/video/30/"))).toHaveLength(1);
  expect(JSON.stringify(said.map(({ data, ...rest }) => rest))).not.toContain(session?.split(".")[0]);
  const ask = (path: string) => JSON.parse(Platform.makeHttpGetCall(Platform.getHostAddress() + path) || "{}").status;
  expect(ask("/api/getlistofcontenttodownload")).toBe(403);
  const key = Platform.getLocalAuthURL("").split("=")[1];
  for (const address of ["/sites/default/files/users/rosa.png", "/sites/default/files/askexpertimages/photo.png"]) {
    expect(await new Promise((then) => air.send({ operation: "ask", key, address }, then))).toEqual({ status: 404 });
  }

  press("OK");
  await vi.waitUntil(() => CONTROLLER.activeViewName === "Sync");
  expect(sender.Platform.getConnectedPeerList()).toBe("[]");
  expect(ask("/api/getlistoffilestodownload?path=sites")).toBeUndefined();
});

test("a transfer that breaks off leaves the earlier copy, one that is cancelled is silent, and the next completes", async () => {
  await download("9", "video/9/9_1.srt", "words");
  await download("10", VIDEO, "n".repeat(1_500_000), { youtubeid: "2" });
  await download("30", "video/30/content.zip", zip({ "index.html": "page" }));
  const sender = changePhones();
  await download("10", VIDEO, "old");

  midway(closeSender);
  await receive();
  expect(await outcome()).toMatch(/^Synchronization Incomplete\. Files transferred - 1 out of 3\. Please make sure/);
  expect([versionOf("10"), await stored(VIDEO), versionOf("30")]).toEqual(["1", "old", ""]);

  sender.Platform.createWiFiHotSpot("rosa");
  midway(() => {
    CONTROLLER.onBack();
    expect(message()).toContain("Are you sure you want to cancel the downloads?");
    press("OK");
  });
  startPage();
  await receive();
  await vi.waitUntil(() => CONTROLLER.activeViewName === "Sync");
  await new Promise((later) => setTimeout(later, 50));
  expect([message(), await stored(VIDEO), versionOf("30")]).toEqual(["", "old", ""]);

  await receive();
  expect(await outcome()).toBe(COMPLETE);
  expect(text("#filetransfer p")).toBe("3 out of 3 file(s) completed");
  expect([versionOf("10"), await stored("video/30/index.html")]).toEqual(["2", "page"]);
});

test("a transfer leaves alone what the phone has in the version that its record names", async () => {
  const bring = async (version: string) => {
    await download("10", VIDEO, version, { youtubeid: version });
    await download("10", `video/10/${version}.jpg`, version, { type: "poster", youtubeid: "" });
    await download("30", `video/30/30_${version}.zip`, zip({ "a.txt": version }), { youtubeid: version });
  };
  await bring("1");
  changePhones();
  await bring("2");
  saveRecord("workout", "10", { nid: "10", youtube_id: "2" });
  saveRecord("activity", "30", { nid: "30", changed: 2 });
  await receive();
  expect(await outcome()).toBe(COMPLETE);
  expect([versionOf("10"), versionOf("30")]).toEqual(["2", "2"]);
  expect(await Promise.all([VIDEO, "video/10/2.jpg", "video/30/a.txt"].map(stored))).toEqual(["2", "2", "2"]);
});

/** A sender that answers what the test wants: lists by the end of their address, and one file for everything else. */
function pretend(lists: Record<string, unknown>, path = "", data: string | Uint8Array<ArrayBuffer> = "evil"): void {
  const key = String(air.now({ operation: "open", device: DEVICE }).data);
  const answerTo = ({ address }: AirQuestion): AirReply => {
    if (!address.startsWith("/api/")) return { status: 200, file: { path, size: data.length, type: "" }, data };
    const list = lists[address.includes("content") ? "content" : address.split("=")[1]] ?? [];
    return { status: 200, data: typeof list === "string" ? list : JSON.stringify(list) };
  };
  const poll = (): void =>
    air.send({ operation: "poll", key }, (reply) => {
      if (reply.status !== 200) return;
      poll();
      for (const question of JSON.parse(String(reply.data)))
        air.send({ ...answerTo(question), operation: "answer", key, id: question.id });
    });
  poll();
  closeSender = () => void air.now({ operation: "close", key });
  startPage();
}

const item = (content_path: string, objectid = "7") => [{ objectid, youtubeid: "1", content_path, posterpath: "" }];
const PATHS = ["../x", "%2e%2e/x", "video/%252e%252e/x", "/pages/index.html", "x.toc", VIDEO, "video/10/other.js"];

test.each<[string, ...Parameters<typeof pretend>]>([
  ...PATHS.flatMap((path): [string, ...Parameters<typeof pretend>][] => [
    [`lists ${path}`, { sites: [{ localurl: path }] }],
    [`keeps a video at ${path}`, { content: item("a.mp4") }, path],
  ]),
  ["lists a user's picture", { sites: [{ localurl: "sites/default/files/users/tom.png" }] }],
  ["has an id that is a path", { content: item("a.mp4", "../sites") }, "video/a.mp4"],
  ["packs another item's file", { content: item("a.mp4") }, "video/videos/a.zip", zip({ "volcano_480.mp4": "evil" })],
  ["packs into another item's folder", { content: item("a.mp4") }, "video/a.zip", zip({ "10/other.js": "evil" })],
  [
    "fails in a package's first file",
    { content: item("a.zip"), "video/7": [{ localurl: "../x" }, { localurl: "video/7/a.zip" }] },
    "x.toc",
  ],
])("a peer that %s gets nothing written", async (_case, ...peer) => {
  await download("10", VIDEO, "mine");
  const write = vi.spyOn(phone.files, "write");
  pretend(...peer);
  await receive();
  expect(await outcome()).toContain("Incomplete. Files transferred - 0 out of 1.");
  expect(write).not.toHaveBeenCalled();
});

test.each([
  [{}, "No Data to Sync"],
  [{ content: {} }, "No Data to Sync"],
  [{ content: "<html>" }, "Unable to connect to the peer device."],
  [{ content: [{ objectid: "7" }] }, "Unable to connect to the peer device."],
  [{ content: item("a.zip"), sites: [{ localurl: "/sites/a b.png" }] }, COMPLETE],
])("the lists %j end with %s", async (lists, said) => {
  const log = vi.spyOn(console, "log");
  pretend(lists, "video/7/a.zip");
  Client.showProgressBar("Loading");
  await receive();
  expect(await outcome()).toContain(said);
  expect(phone.shown.progress).toBeUndefined();
  expect(log.mock.calls.join()).not.toContain("pass=");
});
