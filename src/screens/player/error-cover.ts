/** Covers the page while the video in this place can't go on. A tap tries again as soon as there is a network. */
export function showErrorCover(place: HTMLElement, retry: () => void): void {
  removeErrorCover(place);
  const cover = document.createElement("button");
  cover.id = "player_error_overlay";
  cover.innerHTML = `<i class="icon icon-wifi-slash"></i>
    <span class="server_err_msg"><span id="internet_check">Please check your internet connection</span>Tap to retry</span>`;
  cover.addEventListener("click", () => {
    if (Platform.getNetworkState()) {
      cover.remove();
      retry();
    } else {
      shake(cover.querySelector("#internet_check"));
    }
  });
  place.append(cover);
}

export function removeErrorCover(place: HTMLElement): void {
  place.querySelector("#player_error_overlay")?.remove();
}

function shake(element: Element | null): void {
  element?.classList.add("shakes");
  element?.addEventListener("animationend", () => element.classList.remove("shakes"), { once: true });
}
