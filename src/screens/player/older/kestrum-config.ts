/*
 * Turns a video's load parameters into what the streaming plug-in is configured with. The clip is
 * made first, with its provider, resolvers and renditions chosen by the kind of stream. The
 * extensions are then built from that finished clip, so the quality menu and live streaming
 * switches follow from its `bitrates` and `provider`. Only the streaming host is shared state, and
 * it is read when the extensions are built, so it has to be set before then.
 */
import { hasAdverts, pageGlobals, playerSettings } from "../settings";
import type { LoadedParams } from "../video-player";
import type { Bitrate, Clip, PluginConfig, PluginPlayer } from "./plugin";

/** What all plug-in players of a page share. `cloudUrl` is the host that streams. */
export const KestrumPlayerConfig = {
  params: { cloudUrl: "" },
  initialize(attrs: { cloudUrl: string }): void {
    KestrumPlayerConfig.params = attrs;
  },
};

/**
 * A label missing here, such as 360, still gets into the list, with `bitrate` undefined.
 */
const BITRATES: Record<string, number> = { 240: 800, 480: 1200, 720: 1600, 1080: 2000 };

const isRtmp = ({ activePlayer }: LoadedParams): boolean => activePlayer === "rtmp" || activePlayer === "rtmpe";

/** "auto", then each rendition. */
export function qualityList({ playerUrl, defaultFormat, activePlayer }: LoadedParams): Bitrate[] {
  // Only plain http addresses are escaped here: "a?b" becomes "a%3Fb". Other streams keep theirs
  // as given.
  const renditions = Object.entries(playerUrl).map(([label, address]) => ({
    url: activePlayer === "http" ? escape(address) : address,
    bitrate: BITRATES[label],
    label,
  }));
  // An empty list also makes `pluginsOf` leave out the quality menu and its switcher.
  if (!playerSettings.embedResChange || !renditions.length) return [];
  return [{ isDefault: true, url: unescape(playerUrl[defaultFormat] ?? ""), bitrate: 0, label: "auto" }, ...renditions];
}

/** The clip of an address, by default that of the default format. The parameters stay as they are. */
export function clipOf(params: LoadedParams, hasBreaks: boolean, address?: string): Clip {
  const { playerUrl, defaultFormat, activePlayer = "http" } = params;
  const [transport = ""] = Object.keys(playerUrl);
  // A live stream has its address under the transport's name, such as `{ rtmp: "a/b" }`, so the
  // first key stands in for the format. No entry gives an empty address.
  const url = address ?? playerUrl[activePlayer === "live" ? transport : defaultFormat] ?? "";
  // An rtmp address may come encoded already. Decoding it first keeps "a%2Fb" from turning into
  // "a%252Fb".
  const clip: Clip = {
    url: encodeURIComponent(isRtmp(params) ? decodeURIComponent(url) : url),
    provider: "pseudostream",
    urlResolvers: ["brselect"],
    live: false,
    scaling: hasBreaks ? "fit" : "scale",
    autoPlay: true,
    autoBuffering: true,
    bitrates: qualityList(params),
  };
  if (isRtmp(params)) return { ...clip, provider: activePlayer, urlResolvers: ["bwcheck", "brselect"] };
  if (activePlayer !== "live") return clip;
  if (transport === "http") return { ...clip, provider: "livehttpstreaming", urlResolvers: ["f4m"] };
  // Only rtmp is marked live for the plug-in; http live streams returned above keep `live: false`.
  return { ...clip, provider: transport === "rtmp" ? "rtmplive" : "", urlResolvers: [], live: transport === "rtmp" };
}

/** The plug-in's extensions for a clip. */
export function pluginsOf(
  params: LoadedParams,
  clip: Clip,
  player: () => PluginPlayer | undefined,
): PluginConfig["plugins"] {
  const { defaultFormat, showSpeedSelection, adSettings } = params;
  const connection = (scheme: string) => `${scheme}://${KestrumPlayerConfig.params.cloudUrl}/cfx/st`;
  // For "auto" the default format is named: with 480 as default the text ends in "(playing: 480)".
  const tooltip = (label: string) => `Change quality (playing: ${label === "auto" ? defaultFormat : label})`;
  // Without adverts there is no `ova` key at all, which is how `KestrumPlayer` knows that the
  // first clip is the video itself.
  const adverts = hasAdverts(adSettings) ? pageGlobals.videoAdDefaultSettings : undefined;
  const isLiveHttp = clip.provider === "livehttpstreaming";
  // Spreading `false` adds nothing, so an extension whose condition fails has no key here.
  return {
    ...(showSpeedSelection && {
      slowmotion: { serverType: "fms" },
      speedIndicator: { hidden: true, right: 0, bottom: 0, width: 135, height: 30, font: "12px Arial", color: "white" },
    }),
    ...(clip.bitrates.length > 0 && {
      menu: { right: 10, heading: "quality:", chosen: (label: string) => player()?.setDynamic(label === "auto") },
      brselect: { menu: true, switched: (label: string) => player()?.setQualityTooltip(tooltip(label)) },
    }),
    // biome-ignore lint/suspicious/noTemplateCurlyInString: the plug-in puts the position there.
    pseudostream: { query: escape("&start=${start}") },
    ...(isRtmp(params) && {
      bwcheck: {
        serverType: "fms",
        dynamic: true,
        checksBuffer: false,
        checksScreen: false,
        connection: connection("rtmp"),
      },
    }),
    f4m: { isOn: isLiveHttp },
    livehttpstreaming: { isOn: isLiveHttp },
    rtmp: { connection: connection("rtmp") },
    rtmplive: {},
    rtmpe: { connection: connection("rtmpe") },
    controls: {
      bottom: 0,
      opacity: 0.95,
      shown: ["pause", "quality", "play", "scrubber", "volume", "mute", "time", "fullscreen"],
      tooltips: { quality: tooltip(defaultFormat), fullscreen: "toggle fullscreen" },
    },
    ...(adverts && { ova: { ...adverts, autoPlay: true } }),
  };
}
