import { switches } from "../edition/switches";

declare const hideChat: (() => void) | undefined;

/** Hides the chat that an edition's page may have over its screens. */
export function hideChatWidget(): void {
  if (switches.CHAT_WIDGET_ENABLE === "true" && typeof hideChat === "function") hideChat();
}
