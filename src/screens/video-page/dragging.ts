/**
 * Lets a finger or mouse drag a handle; its buttons and fields stay what they are. `begin` gives what gets the pixels
 * travelled.
 */
export function whenDragged(
  handle: HTMLElement,
  begin: () => (right: number, down: number) => void,
  end?: () => void,
): void {
  handle.style.touchAction = "none";
  handle.addEventListener("pointerdown", (first) => {
    if (first.target instanceof Element && first.target.closest("button, input")) return;
    first.stopPropagation();
    first.preventDefault();
    const move = begin();
    handle.setPointerCapture(first.pointerId);
    handle.onpointermove = ({ clientX, clientY }) => move(clientX - first.clientX, clientY - first.clientY);
    handle.onlostpointercapture = () => {
      handle.onpointermove = null;
      end?.();
    };
  });
}
