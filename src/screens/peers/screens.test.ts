import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { chooseGeneric, open, startPage } from "../../../test/app";
import { message, press, tap, text } from "../../../test/page";
import { air, phone } from "../../../test/phone";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { byId } from "../../core/dom";
import { loadPeerSyncShell } from "../../registry/peersync";
import { calculateDialogHeight, divFadeIn, handleBackClick, setdialogstyle } from "./alone/client";

beforeEach(() => {
  vi.useFakeTimers();
  startPage();
});
afterEach(() => void vi.useRealTimers());

test("without a user only Receive opens; it lists this edition's hot spots as text, and follows them", async () => {
  await open("Sync");
  tap("#send.disabled");
  expect(message()).toBe("Please login to continue with this operation");
  press("OK");

  let devices = ['"<b>rosa-zolvane"', "tom-other"];
  Platform.getPeerServerList = () => JSON.stringify(devices.map((device) => ({ device, IpAddr: "1" })));
  tap("#receive");
  await vi.waitUntil(() => CONTROLLER.activeViewName === "Receive");
  expect([text(".peer_device"), phone.shown.progress]).toEqual(["<b>rosa", undefined]);
  tap(".peer_device");
  expect([message(), phone.shown.progress]).toEqual(["Unable to connect to the device", undefined]);

  devices = ["anna-zolvane"];
  vi.advanceTimersByTime(5000);
  const tile = document.querySelector(".peer_device");
  vi.advanceTimersByTime(5000);
  expect([text(".peer_device"), tile?.isConnected]).toEqual(["anna", true]);
});

test("Back while joining leaves the network, and no transfer begins", async () => {
  Platform.createWiFiHotSpot("rosa");
  await open("Receive");
  tap(".peer_device");
  expect([JSON.parse(Platform.getConnectedPeerList()).length, phone.shown.progress]).toEqual([1, "Loading"]);
  CONTROLLER.onBack();
  await vi.advanceTimersByTimeAsync(9000);
  await vi.dynamicImportSettled();
  expect([CONTROLLER.activeViewName, phone.shown.progress]).toEqual(["Sync", undefined]);
  expect(Platform.getConnectedPeerList()).toBe("[]");
});

test("a sender who has gone can't be joined again from the screen that says so", async () => {
  Platform.createWiFiHotSpot("rosa");
  await open("Receive");
  tap(".peer_device");
  Platform.disableWiFiHotSpot("rosa");
  await vi.advanceTimersByTimeAsync(8000);
  await vi.waitUntil(() => CONTROLLER.activeViewName === "FileTransfer");
  expect(message()).toContain("Unable to connect to the peer device.");
  expect(document.querySelector(".peer_device")).toBeNull();
});

test("a screen that fails leaves no indicator", async () => {
  Platform.getPeerServerList = () => "<html>";
  Client.showProgressBar("Loading");
  await open("Receive");
  expect(phone.shown.progress).toBeUndefined();
});

test("the connect screen tells a failure, and succeeds by itself once the server answers", async () => {
  chooseGeneric();
  const { send } = air;
  air.send = (_request, then) => then?.({ status: 0 });
  await open("ServerConnection");
  await vi.waitFor(() => expect(text(".server_connection_status")).toBe("Connecting to the server failed."));
  air.send = send;
  await vi.advanceTimersByTimeAsync(10_000);
  expect(text(".server_connection_status")).toBe("Successfully connected to the server.");
  expect(text(".actions button:not(.hidden)")).toBe("Retry; Cancel");

  const loadView = vi.spyOn(CONTROLLER, "loadView").mockImplementation(() => {});
  for (const place of [{}, { activecatid: "3" }, { activecourseid: "7" }]) {
    CONTROLLER.setVariables(place);
    press("Cancel");
  }
  expect(loadView.mock.calls).toEqual([["AllSubjects"], ["Category", "3"], ["Course", "7"]]);
  loadView.mockRestore();
});

test("on the page of its own Back closes a dialog and no more, and at home the app", async () => {
  loadPeerSyncShell();
  await open("HomePage");
  expect(byId("back_logo")?.className).toContain("hidden");
  divFadeIn();
  expect(byId("wrapper")?.className).toContain("zooms_in");
  Object.assign(window, { innerHeight: 480, scrollTo() {} });
  alert("Hello");
  expect(byId("alert_dialog")?.textContent, "the page's own alert").toBe("HelloOk");
  calculateDialogHeight(40);
  setdialogstyle();
  expect(byId("alert_dialog")?.style).toMatchObject({ minHeight: "186px", top: "127px" });
  handleBackClick();
  expect([message(), phone.shown.isClosed]).toEqual(["", false]);
  handleBackClick();
  expect(phone.shown.isClosed).toBe(true);
});
