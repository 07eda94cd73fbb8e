/*
 * Extends a phone's host so that it can lend files to other phones and fetch theirs. Lending goes
 * through one hot spot and fetching through one visit, both held by the closure and replaced when
 * the page opens or joins another. Requests for the made-up address get a reply only after a
 * successful join.
 */
import type {
  AsyncTaskRequest,
  DownloadRequest,
  PeerDownloadRequest,
  PeerHost,
  PlatformHost,
} from "../../src/host/contract";
import type { Files } from "../files";
import { type AirLine, listOf, textOf } from "./air-line";
import { HotSpot } from "./hot-spot";
import { SharedFiles } from "./shared-files";
import { Visit } from "./visit";

/** Every sender's made-up address. It is not the portal's, so nothing that goes there gets the session. */
const PEER_IP = "192.168.43.1";
const PEER_SERVER = `http://${PEER_IP}:8080`;

/** A phone that knows of no others. */
export type LoneHost = Omit<PlatformHost, keyof PeerHost>;

interface Surroundings {
  air: AirLine;
  files: Files;
  /** The version of an item's file that its record names. */
  currentVersion(nid: string): string | undefined;
  callPage(name: string, ...args: unknown[]): void;
}

/** Adds the operations between phones, and sends requests for the joined phone's address there. */
export function withPeers(host: LoneHost, around: Surroundings): PlatformHost {
  const { air, files, callPage } = around;
  let hotSpot: HotSpot | undefined;
  let visit: Visit | undefined;

  function closeHotSpot(): void {
    hotSpot?.close();
    hotSpot = undefined;
  }

  function leave(): void {
    visit?.leave();
    visit = undefined;
  }

  function download(url: string, localurl = "", record?: DownloadRequest, callback?: string): void {
    const address = onPeer(url);
    // Without a visit, or for another address, the page hears status 0, and only after its own
    // call has returned.
    if (visit && address) visit.download({ address, localurl, record, callback });
    else if (callback) setTimeout(callPage, 0, callback, { status: 0 });
  }

  return {
    ...host,
    createWiFiHotSpot(name) {
      closeHotSpot();
      // The constructor already opens the hot spot, so the old one has to be closed before this
      // line.
      hotSpot = new HotSpot(air, `${name}-${host.getClientName()}`, new SharedFiles(files));
    },
    disableWiFiHotSpot: closeHotSpot,
    getConnectedPeerList: () => JSON.stringify(hotSpot?.members() ?? []),

    // All entries carry the same address; the device name alone tells which phone to join.
    getPeerServerList: () =>
      JSON.stringify(listOf<string>(air.now({ operation: "list" })).map((device) => ({ device, IpAddr: PEER_IP }))),
    connectToPeerServer(device) {
      // The former network is left first, so after a failed join the phone is in none.
      leave();
      const reply = air.now({ operation: "join", device });
      if (reply.status !== 200) return false;
      // The reply's text becomes the pass, which is also the key for whatever the visit sends.
      visit = new Visit(textOf(reply), { ...around, onArrived: host.cancelDownloads });
      return true;
    },
    disableWiFi: leave,
    getHostAddress: () => PEER_SERVER,
    getLocalAuthURL: (path) => (visit ? `${path}${path.includes("?") ? "&" : "?"}pass=${visit.pass}` : path),

    connectToServer() {
      // Only the status counts here; the list itself is dropped.
      air.send({ operation: "list" }, ({ status }) =>
        queueMicrotask(() => callPage("onAsyncTaskCompleted", "smartapp", status === 200 ? "success" : "Failed")),
      );
    },

    makeHttpGetCall(url) {
      const address = onPeer(url);
      if (!address) return host.makeHttpGetCall(url);
      // This blocks until the reply is there. A refusal still comes back as JSON with its status,
      // while "" means no visit or no reply.
      const reply = visit?.ask(address);
      return reply ? JSON.stringify(reply) : "";
    },
    makeAsyncTaskCall(text) {
      const request: AsyncTaskRequest | PeerDownloadRequest = JSON.parse(text);
      if (request.method !== "download") host.makeAsyncTaskCall(text);
      else download(request.url, request.localurl, request.data || undefined, request.callback);
    },
    downloadFile(text) {
      const request: DownloadRequest = JSON.parse(text);
      // No callback goes along, so the outcome waits in the visit for the next download that names
      // one.
      if (onPeer(request.serverurl)) download(request.serverurl, request.localurl, request);
      else host.downloadFile(text);
    },
    deleteDatabase() {
      closeHotSpot();
      // A copy still under way fails its last check once the visit is left, so it adds no file
      // after the wipe.
      leave();
      return host.deleteDatabase();
    },
  };
}

/** Path and query of an address on the joined phone; undefined for any other. */
function onPeer(url = ""): string | undefined {
  // The slash keeps port 80801 from matching, and stays in the result: "/api/x?y=1".
  return url.startsWith(`${PEER_SERVER}/`) ? url.slice(PEER_SERVER.length) : undefined;
}
