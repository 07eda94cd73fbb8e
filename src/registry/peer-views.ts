/** The screens that bring content from phone to phone: the app has them, and so has a page of their own. */
export const PEER_VIEWS = {
  Sync: async () => (await import("../screens/peers/sync-view")).SyncView,
  Send: async () => (await import("../screens/peers/send-view")).SendView,
  Receive: async () => (await import("../screens/peers/receive-view")).ReceiveView,
  FileTransfer: async () => (await import("../screens/peers/file-transfer-view")).FileTransferView,
};
