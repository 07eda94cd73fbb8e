/**
 * What the frame page and the app tell each other. They stand on different origins, so there is no other way.
 *
 * - "LMSInitialize" asks for the saved data, and "InitData" brings it.
 * - "LMSCommit" and "LMSFinish" bring the whole tracking record; after the latter it is saved at once.
 * - "LMSLeave" asks the frame page to end its package, and "LMSLeft" follows the last record.
 */
export interface ScormAdapterMessage {
  message: "LMSInitialize" | "InitData" | "LMSCommit" | "LMSFinish" | "LMSLeave" | "LMSLeft";
  data?: Record<string, unknown>;
}

export function post(receiver: Window | null | undefined, message: ScormAdapterMessage): void {
  receiver?.postMessage(message, "*");
}

/** What the event says, if it comes from this window. */
export function messageFrom(sender: Window | null | undefined, event: MessageEvent): Partial<ScormAdapterMessage> {
  return sender && event.source === sender ? Object(event.data) : {};
}
