import { byId } from "../core/dom";

/** Covers the page while the video can't go on. A tap tries again as soon as there is a network. */
export function showErrorCover(retry: () => void): void {
  hideErrorCover();
  const cover = document.createElement("button");
  cover.id = "player_error_overlay";
  cover.innerHTML = `<i class="icon icon-wifi-slash"></i>
    <span class="server_err_msg"><span id="internet_check">Please check your internet connection</span>Tap to retry</span>`;
  cover.addEventListener("click", () => {
    if (Platform.getNetworkState()) {
      hideErrorCover();
      retry();
    } else {
      shake(byId("internet_check"));
    }
  });
  document.body.append(cover);
}

export function hideErrorCover(): void {
  byId("player_error_overlay")?.remove();
}

function shake(element: HTMLElement | null): void {
  element?.classList.add("shakes");
  element?.addEventListener("animationend", () => element.classList.remove("shakes"), { once: true });
}
