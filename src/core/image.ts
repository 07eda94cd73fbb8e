import "./image.css";
import { closeImage } from "./dialogs";

/** Pictures larger than their place in the text open on a double tap, to be looked at closely. */
export function popImg(images: HTMLImageElement[]): void {
  for (const image of images) {
    image.addEventListener("dblclick", () => openImage(image));
    // One tap still belongs to what the picture lies in.
    image.style.touchAction = "manipulation";
  }
}

function openImage(image: HTMLImageElement): void {
  closeImage();
  const layer = document.createElement("div");
  layer.dataset.id = "b_layer";
  layer.innerHTML = `<button id="close_popup" class="icon_button" aria-label="Close">X</button>`;
  const copy = new Image();
  copy.src = image.src;
  copy.alt = image.alt;
  copy.dataset.bImg = "1";
  // A drawing has no size of its own: it fills the window.
  copy.width = Math.max(image.naturalWidth, Math.min(2 * image.width, 0.9 * window.innerWidth));
  copy.draggable = false;
  const container = document.createElement("div");
  container.className = "image_container";
  container.append(copy);
  layer.prepend(container);
  layer.addEventListener("click", ({ target }) => {
    if (target instanceof Element && (target === layer || target.id === "close_popup")) closeImage();
  });
  letMove(layer, container);
  // Above a dialog only what lies in it can be touched.
  (image.closest("dialog") ?? document.body).append(layer);
}

/** Two fingers or the wheel enlarge it, one finger moves it as far as there is more to see. */
function letMove(layer: HTMLElement, container: HTMLElement): void {
  const largest = window.innerWidth > 480 ? 2.5 : 1.5;
  const fingers = new Map<number, { x: number; y: number }>();
  let [scale, left, top] = [1, 0, 0];

  const place = (wanted: number): void => {
    scale = Math.min(largest, Math.max(1, wanted));
    left = within(left, container.offsetWidth * scale, layer.clientWidth);
    top = within(top, container.offsetHeight * scale, layer.clientHeight);
    container.style.transform = `translate(${left}px, ${top}px) scale(${scale})`;
  };
  const distance = (): number => {
    const [a, b] = [...fingers.values()];
    return a && b ? Math.hypot(a.x - b.x, a.y - b.y) : 0;
  };
  const drop = ({ pointerId }: PointerEvent): void => void fingers.delete(pointerId);

  const onResize = (): void => {
    if (layer.isConnected) place(scale);
    else window.removeEventListener("resize", onResize);
  };

  window.addEventListener("resize", onResize);
  layer.addEventListener("pointerdown", ({ pointerId, clientX: x, clientY: y }) => fingers.set(pointerId, { x, y }));
  layer.addEventListener("pointermove", ({ pointerId, clientX: x, clientY: y }) => {
    const before = fingers.get(pointerId);
    if (!before) return;
    const apart = distance();
    fingers.set(pointerId, { x, y });
    if (fingers.size === 1) {
      left += x - before.x;
      top += y - before.y;
    }
    place(apart ? (scale * distance()) / apart : scale);
  });
  layer.addEventListener("pointerup", drop);
  layer.addEventListener("pointercancel", drop);
  layer.addEventListener("wheel", ({ deltaY }) => place(scale * (deltaY < 0 ? 1.1 : 0.9)), { passive: true });
}

/** How far something may lie off the middle: a small one stays inside the window, a large one fills it. */
function within(offset: number, size: number, space: number): number {
  const furthest = Math.abs(size - space) / 2;
  return Math.min(furthest, Math.max(-furthest, offset));
}
