/**
 * Makes the lesson videos from their drawings: node portal/school/make-media/make.js [name …]
 * Needs ffmpeg, Chromium and the speaker "festival" with its voice "us-slt-hts". The results are kept with the school.
 */
import { execFileSync, spawn } from "node:child_process";
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { createRequire } from "node:module";
import { tmpdir } from "node:os";
import { chromium } from "@playwright/test";
import { colour, text } from "./draw.js";

const RATE = 20;
/** Width, picture quality (lower is better) and sound in bits a second. */
const RENDITIONS = { 240: [426, 30, 32], 480: [854, 28, 40], 720: [1280, 27, 48] };
const PAUSE = 0.9;
const files = new URL("../files/", import.meta.url).pathname;
const font = readFileSync(
  createRequire(import.meta.url).resolve("@fontsource-variable/nunito/files/nunito-latin-wght-normal.woff2"),
);

/**
 * A failing command throws and so ends the whole run. The arguments go to ffmpeg without a shell,
 * so filters need no quoting.
 */
const ffmpeg = (...args) => execFileSync("ffmpeg", ["-v", "error", "-y", ...args]);

const stage = (title, drawing) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1280 720" font-family="Nunito, sans-serif">` +
  `<rect width="1280" height="720" fill="${colour.ground}"/>${drawing}` +
  `${title ? text(640, 100, title, 60, colour.brand) : ""}</svg>`;

/** Speaks a text into a file and returns its length in seconds. */
function speak(words, file) {
  execFileSync("text2wave", ["-eval", "(voice_cmu_us_slt_arctic_hts)", "-o", `${file}.raw.wav`], { input: words });
  // The last filter brings the sound back to 44100 Hz, because loudnorm may raise the rate, and
  // the joined scenes need the same format.
  const warm = "atempo=0.93,highpass=f=90,equalizer=f=3200:t=q:w=1:g=3,loudnorm=I=-17:TP=-2,aresample=44100";
  // The delay comes before the slowing, so its 250 ms become about 269. The pause comes last and
  // keeps its exact length.
  ffmpeg("-i", `${file}.raw.wav`, "-af", `adelay=250,${warm},apad=pad_dur=${PAUSE}`, file);
  // Measured after the pause was added, so the picture stays up during the silence as well.
  return Number(execFileSync("ffprobe", ["-v", "error", "-show_entries", "format=duration", "-of", "csv=p=0", file]));
}

/**
 * Cuts the time out of an ISO date and writes the comma that subtitles want: 75.5 becomes
 * 00:01:15,500.
 */
const clock = (seconds) => new Date(seconds * 1000).toISOString().slice(11, 23).replace(".", ",");

/**
 * Speaks every scene first, because the measured lengths decide when scenes start and how many
 * frames are drawn. Then it films one master and derives the sizes from that.
 */
async function make(lesson) {
  const { name, scenes, poster } = lesson;
  const work = mkdtempSync(`${tmpdir()}/${name}-`);
  const out = `${files}videos/${name}`;
  // Clears the folder, so that segments of an earlier, longer video don't stay behind.
  rmSync(out, { recursive: true, force: true });
  mkdirSync(out, { recursive: true });

  let start = 0;
  const timed = scenes.map((scene, index) => {
    const length = speak(scene.spoken ?? scene.say, `${work}/${index}.wav`);
    start += length;
    // start has already moved on to the end of this scene, hence the subtraction. After the last
    // scene it holds the length of the whole video.
    return { ...scene, start: start - length, length };
  });
  writeFileSync(`${work}/list`, timed.map((_, index) => `file ${index}.wav\n`).join(""));
  writeFileSync(
    `${out}/${name}.srt`,
    timed
      .map(
        (scene, i) => `${i + 1}\n${clock(scene.start)} --> ${clock(scene.start + scene.length - 0.3)}\n${scene.say}\n`,
      )
      .join("\n"),
  );
  // The poster names a scene by index and a progress within it; the time is 0 and the title is
  // left out.
  writeFileSync(`${files}pictures/video-${name}.svg`, `${stage("", scenes[poster[0]].draw(poster[1], 0))}\n`);

  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM ?? "/usr/bin/chromium" });
  const page = await browser.newPage({ viewport: { width: 1280, height: 720 } });
  await page.setContent(
    `<style>@font-face{font-family:Nunito;font-weight:200 1000;src:url(data:font/woff2;base64,${font.toString("base64")})}` +
      "body{margin:0}</style><main></main>",
  );
  const master = `${work}/master.mkv`;
  const encoder = spawn(
    "ffmpeg",
    `-v error -y -f image2pipe -framerate ${RATE} -i - -f concat -i ${work}/list -c:v libx264 -preset fast -crf 8 -c:a pcm_s16le ${master}`.split(
      " ",
    ),
    { stdio: ["pipe", "inherit", "inherit"] },
  );
  let shown = "";
  let picture;
  for (let frame = 0; frame < start * RATE; frame++) {
    const time = frame / RATE;
    const scene = timed.findLast((candidate) => candidate.start <= time);
    const since = time - scene.start;
    const drawing = stage(scene.title, scene.draw(since / scene.length, since));
    // A drawing equal to the last one reuses its picture, but is still written below, as the
    // encoder counts frames to keep time.
    if (drawing !== shown) {
      await page.evaluate(async (markup) => {
        document.querySelector("main").innerHTML = markup;
        await document.fonts.ready;
      }, drawing);
      picture = await page.screenshot({ type: "jpeg", quality: 100 });
      shown = drawing;
    }
    // When the pipe is full, waits until ffmpeg has caught up, so frames don't pile up in memory.
    if (!encoder.stdin.write(picture)) await new Promise((resume) => encoder.stdin.once("drain", resume));
  }
  encoder.stdin.end();
  // The master is complete only once ffmpeg has closed, so the sizes must wait for it.
  await Promise.all([browser.close(), new Promise((done) => encoder.once("close", done))]);

  for (const height of lesson.renditions ?? [240, 480, 720]) {
    const [width, quality, sound] = RENDITIONS[height];
    const file = `${out}/${name}_${height}`;
    // Key frames are forced every 10 seconds and others suppressed, because the copying step below
    // can cut only at key frames.
    const picture = `-vf scale=${width}:${height} -c:v libx264 -profile:v main -preset veryslow -tune animation -crf ${quality} -pix_fmt yuv420p -g 999 -sc_threshold 0 -force_key_frames expr:gte(t,n_forced*10)`;
    const voice = `-c:a aac -ac 1 -ar 32000 -b:a ${sound}k`;
    ffmpeg("-i", master, ...`${picture} ${voice} -movflags +faststart`.split(" "), `${file}.mp4`);
    ffmpeg(
      "-i",
      `${file}.mp4`,
      ...`-c copy -hls_time 10 -hls_playlist_type vod -hls_segment_filename`.split(" "),
      `${file}_%d.mpegts`,
      `${file}.m3u8`,
    );
    if (height !== 480) rmSync(`${file}.mp4`);
  }
  rmSync(work, { recursive: true });
  console.log(`${name}: ${start.toFixed(1)} s; scenes at ${timed.map((scene) => Math.round(scene.start)).join(", ")}`);
}

for (const name of process.argv.slice(2)) await make((await import(`./${name}.js`)).default);
