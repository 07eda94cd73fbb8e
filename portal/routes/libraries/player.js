// Stands in for the streaming plug-in (src/screens/player/older/plugin.ts). It speaks none of the plug-in's protocols: a
// stream's name is taken for an address of the portal and played through the page's `playStream`.
window.createPluginPlayer = (element, _how, { clip, plugins, events }) => {
  element.innerHTML = `<style>
  .plugin { display: grid; grid-template: minmax(0, 1fr) auto / 100%; height: 100%; background: black; color: white }
  .plugin video { width: 100%; height: 100% }
  .plugin nav { display: flex; align-items: center; gap: 4px; padding: 4px; font-size: 13px }
  .plugin nav > * { min-width: 0; height: 44px; border: 0; background: black; color: inherit; font: inherit }
  .plugin :is(button, output) { flex: none; align-content: center; min-width: 44px; text-align: center }
  .plugin input { flex: 1 }
  .plugin select { flex: none }
</style>
<div class="plugin"><video playsinline></video><nav data-name="all">
  <button data-name="play">Pause</button>
  <input data-name="scrubber" type="range" step="0.1" value="0" aria-label="Position">
  <output data-name="time">0 s</output>
  <button data-name="mute">Mute</button>
  <select data-name="quality" aria-label="Quality"></select>
  <button data-name="fullscreen">Full</button>
</nav></div>`;
  const video = element.querySelector("video");
  const control = (name) => element.querySelector(`[data-name="${name}"]`);
  // Listeners set through `on` share this signal, so one abort in `remove` takes them all off.
  const listening = new AbortController();
  const on = (target, event, run) => target.addEventListener(event, run, { signal: listening.signal });
  let [queue, cues, reached, starters, endStream] = [[], [], () => {}, [], () => {}];
  /** Whether the clip has started, and the millisecond up to which cues were told. */
  let [hasStarted, told] = [false, -1];

  /** Where the present stream begins; the element tells 0 until it has got there. */
  let beginning = 0;

  // Ends the previous stream before the next one is attached to the same video element. `from` is
  // the second to start at.
  const open = (address, from = 0) => {
    beginning = from;
    endStream();
    endStream = window.playStream(video, address, from, events.failed);
    video.play().catch(() => {});
  };
  // Clears the start and the cues told, so that an advert and the clip after it each report their
  // own start.
  const openNext = () => {
    [hasStarted, told] = [false, -1];
    open(queue.shift());
  };
  const begin = (next, advert) => {
    clip = next;
    // With an advert the queue is the advert, then the clip; without one `filter` leaves the clip
    // alone.
    queue = [advert, decodeURIComponent(clip.url)].filter(Boolean);
    openNext();
  };
  // Calls back for cues passed since the last look. With `told` at 4900 and the video at 5.1 s, a
  // cue at 5000 is reached and `told` becomes 5100. `Math.max` keeps `told` from falling, so a
  // smaller position repeats no cue.
  const tellCues = () => {
    if (!hasStarted || video.seeking || !video.readyState) return;
    const from = told;
    told = Math.max(told, video.currentTime * 1000);
    for (const cue of cues.filter((time) => time > from && time <= told)) reached(cue);
  };

  const player = {
    // A clip that is passed in starts without an advert; an ended one starts over, with its advert
    // if it has one; otherwise the present video plays on.
    play(next) {
      if (next) begin(next);
      else if (video.ended) begin(clip, plugins.ova?.schedule[0]?.tag);
      else video.play().catch(() => {});
    },
    pause: () => video.pause(),
    stop() {
      video.pause();
      video.currentTime = 0;
      // The pause event arrives later and finds this false, so `stopped` is told and `paused` is
      // not.
      hasStarted = false;
      events.stopped();
    },
    seek(seconds) {
      events.beforeSeek(seconds);
      // One millisecond short of the target, so that a cue right there still counts: a seek to 10
      // s sets 9999, and the cue at 10000 is yet to come. Seeking back makes the cues after the
      // target due again.
      told = seconds * 1000 - 1;
      video.currentTime = seconds;
    },
    time: () => video.currentTime || beginning,
    duration: () => video.duration || 0,
    // 5 is ended, 4 paused, 1 not yet started, 2 waiting for data and 3 playing.
    state: () => (video.ended ? 5 : video.paused ? (hasStarted ? 4 : 1) : video.readyState < 3 ? 2 : 3),
    isFullScreen: () => document.fullscreenElement === element,
    toggleFullScreen() {
      if (events.beforeFullScreen()) player.isFullScreen() ? document.exitFullscreen() : element.requestFullscreen();
    },
    volume: () => video.volume * 100,
    setVolume: (volume) => Object.assign(video, { volume: volume / 100 }),
    mute: (muted) => Object.assign(video, { muted }),
    // A video element plays forward only.
    setSpeed: (factor) => Object.assign(video, { playbackRate: factor }),
    showControls(controls) {
      for (const [name, isOn] of Object.entries(controls)) control(name).style.visibility = isOn ? "" : "hidden";
    },
    setQualityTooltip: (title) => Object.assign(control("quality"), { title }),
    // It never measures the line.
    setDynamic() {},
    setCues(times, run) {
      [cues, reached] = [times, run];
    },
    whenStarted: (run) => starters.push(run),
    remove() {
      // Listeners go first, so that ending the stream raises no more events through them.
      listening.abort();
      endStream();
      element.replaceChildren();
    },
  };

  // The event comes again after a pause or a stall, so only the first one after `openNext` or
  // `stop` reports a start. `splice` empties `starters`, so each of them runs once.
  on(video, "playing", () => {
    beginning = 0;
    if (hasStarted) return;
    hasStarted = true;
    events.started();
    for (const run of starters.splice(0)) run();
  });
  on(video, "play", () => {
    control("play").textContent = "Pause";
    if (hasStarted) events.resumed();
  });
  on(video, "pause", () => {
    control("play").textContent = "Play";
    if (hasStarted && !video.ended) events.paused();
  });
  on(video, "timeupdate", () => {
    // Between two streams the element has no length: a scrubber that shrank with it would seek to the beginning.
    if (!video.duration) return;
    // `max` goes first, because a range input clamps its value: 150 s would become 100 under the
    // default maximum.
    Object.assign(control("scrubber"), { max: video.duration, value: video.currentTime });
    control("time").value = `${Math.floor(video.currentTime)} s`;
    tellCues();
  });
  on(video, "ended", () => {
    events.finished();
    if (queue.length) openNext();
  });
  on(element, "keydown", ({ key }) => events.key(key));
  on(control("play"), "click", () => (video.paused ? player.play() : player.pause()));
  on(control("scrubber"), "input", ({ target }) => player.seek(Number(target.value)));
  on(control("mute"), "click", ({ target }) => {
    player.mute(!video.muted);
    target.textContent = video.muted ? "Sound" : "Mute";
  });
  on(control("fullscreen"), "click", player.toggleFullScreen);
  // Opens the chosen address at the present position. `hasStarted` and `told` stay as they are, so
  // a switch in mid-clip reports no second start and repeats no cues.
  on(control("quality"), "change", ({ target }) => {
    const { url, label } = clip.bitrates[target.selectedIndex];
    plugins.menu.chosen(label);
    open(clip.provider === "pseudostream" ? unescape(url) : url, player.time());
    plugins.brselect.switched(label);
  });

  control("quality").append(...clip.bitrates.map(({ label }) => new Option(label)));
  control("quality").hidden = !plugins.menu;
  for (const [name, title] of Object.entries(plugins.controls.tooltips)) control(name).title = title;
  begin(clip, plugins.ova?.schedule[0]?.tag);
  return player;
};
