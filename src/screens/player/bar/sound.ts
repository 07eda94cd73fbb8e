import type { PlayerManager } from "../player-manager";
import type { Titles } from "./config";
import type { Controls } from "./controls";

/** The bar's mute button and volume slider. The slider shows what is heard. */
export class Sound {
  private readonly slider: HTMLInputElement;
  /** The volume that comes back after muting. */
  private volumevalue = 0;

  constructor(
    private readonly player: PlayerManager,
    private readonly controls: Controls,
    private readonly titles: Titles,
  ) {
    this.slider = controls.slider("volumebar");
    controls.bind("mute", () => this.muteToggle());
  }

  initVolumeSlider(min: number, max: number): void {
    Object.assign(this.slider, { min, max });
    this.volumevalue = this.player.getVolume() ?? 0;
    this.setVolumeBarValue(this.volumevalue);
    this.slider.addEventListener("change", () => this.onVolumeSlideStop());
  }

  getVolumeBarValue(): number {
    return Number(this.slider.value);
  }

  setVolumeBarValue(volume: number): void {
    this.slider.value = String(volume);
  }

  private muteToggle(): void {
    const { player, controls, titles } = this;
    if (player.volumeMuted) {
      player.unMute();
      player.setVolume(this.volumevalue);
      controls.setLook("mute", "speaker-high", titles.volumeonbuttontitle);
    } else {
      this.volumevalue = player.getVolume() || this.volumevalue;
      player.mute();
      controls.setLook("mute", "speaker-slash", titles.volumeoffbuttontitle);
    }
    this.setVolumeBarValue(player.volumeMuted ? 0 : this.volumevalue);
  }

  private onVolumeSlideStop(): void {
    const volume = this.getVolumeBarValue();
    this.volumevalue = volume || this.volumevalue;
    this.player.setVolume(volume);
    if ((volume === 0) !== this.player.volumeMuted) this.muteToggle();
  }
}
