// Stands in for the video site's player and for the script that embeds it (src/screens/player/older/hosted-object.ts).
window.embedObject = ({ address, attributes }) => {
  const video = Object.assign(document.createElement("video"), { controls: true, playsInline: true });
  const present = document.getElementById(attributes.id);
  for (const [name, value] of Object.entries(attributes)) video.setAttribute(name, value);
  video.className = present.className;
  video.setAttribute("controlslist", "nofullscreen nodownload");
  // The video already carries the id from `attributes`, so lookups by that id find the player from
  // here on.
  present.replaceWith(video);

  // Maps events to the names of global functions. `tell` looks the function up when the event
  // comes, and an event without one is passed over.
  const names = {};
  let state = -1;
  const tell = (code) => {
    state = code;
    window[names.onStateChange]?.(code);
  };
  video.addEventListener("playing", () => tell(1));
  // An element also pauses as it ends, and that isn't told as 2. After `stopVideo` the state is
  // -1, so a late pause event stays silent too.
  video.addEventListener("pause", () => state === 1 && !video.ended && tell(2));
  video.addEventListener("ended", () => tell(0));
  video.addEventListener("error", () => window[names.onError]?.(video.error.code));

  const playVideo = () => void video.play().catch(() => {});
  Object.assign(video, {
    loadVideoById(id) {
      state = -1;
      video.src = new URL(encodeURIComponent(id), address);
      playVideo();
    },
    playVideo,
    pauseVideo: () => video.pause(),
    stopVideo() {
      state = -1;
      video.load();
    },
    seekTo: (currentTime) => Object.assign(video, { currentTime }),
    getCurrentTime: () => video.currentTime,
    getDuration: () => video.duration || 0,
    getPlayerState: () => state,
    register: (event, name) => Object.assign(names, { [event]: name }),
  });
  // Waits for a later turn, so that the calling code can finish before the ready function runs.
  setTimeout(() => {
    window.onYouTubePlayerReady(attributes.id);
    tell(-1);
  });
};
