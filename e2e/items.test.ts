/*
 * Opens the different kinds of items, from videos and documents to packages in frames, and checks
 * them online, after a download and on the way from one to the next. openPractice leads to the
 * list that row searches, while openItem goes by the header's search. framed reaches the frame of
 * an item, and lesson the SCORM content one level further in. download needs the list on screen
 * and leaves the app offline, so a test that wants the portal afterwards has to call goOnline.
 * Pages that a test puts in place of a package's own are routed before that package is opened.
 */
import { expect, type FrameLocator, type Page } from "@playwright/test";
import { type App, test } from "./app";

/** Finds an item of the free practice by the header's search, and opens it. */
async function openItem(app: App, title: string): Promise<void> {
  await app.find("#search_icon").click();
  await app.find("#search_text").fill(title);
  await app.find("#search_text").press("Enter");
  // The heading names the search it belongs to. Waiting for it keeps the click below from hitting
  // a list that was there before.
  await expect(app.find(".list_heading")).toHaveText(`“${title}”`);
  await app.find(".search_wrapper").filter({ hasText: title }).first().click();
}

/** Opens the sub-skill that has every kind of item. */
async function openPractice(app: App): Promise<void> {
  await app.find(".home_tile").filter({ hasText: "All Skills" }).click();
  await app.find("#group_140001").click();
  await app.find("#category_140002").click();
  await app.find("#course_1402").click();
  await app.find(".item_row").first().waitFor();
}

/**
 * hasText ignores case and matches parts of a text, so a title needn't be given in full, but it
 * must fit a single row.
 */
const row = (app: App, title: string) => app.find(".item_row").filter({ hasText: title });
/**
 * These locators are looked up at each use. They therefore point to whichever item is open at that
 * moment, also after going on to the next.
 */
const framed = (app: App): FrameLocator => app.find("#flash_iframe").contentFrame();
const lesson = (app: App): FrameLocator => framed(app).frameLocator("#scorm-resource-iframe");
const back = (app: App) => app.run((page) => page.handleBackClick());

/**
 * The text holds both kinds of quotes, a backslash and a letter beyond ASCII. It comes back
 * unchanged only if no step on the way quotes or encodes it wrongly. The doubled backslash stands
 * for a single one.
 */
const ODD_TEXT = `{"a":'\\ü'}`;

/** Calls the run-time as a package of version 2004 does. */
const askApi = (app: App, ...call: string[]) =>
  lesson(app)
    .locator("body")
    .evaluate((_body, [name, ...values]) => Reflect.get(window.parent, "API_1484_11")[name](...values), call);

/** Opens a SCORM package that consists of these pages, by name. */
async function openPackage(app: App, page: Page, pages: Record<string, string>): Promise<void> {
  // Must be in place before the package is opened, as its first page is fetched right then.
  await page.route(/mirror-lines\/\w+\.html/, (route) => {
    // The page's name is taken from the address: "mirror-lines/menu.html" gives "menu", and so
    // pages.menu. A query such as "?unit=3" comes after the match and does no harm.
    const [, name = ""] = /(\w+)\.html/.exec(route.request().url()) ?? [];
    return route.fulfill({ contentType: "text/html", body: pages[name] });
  });
  await app.start("student@school.test", "generic");
  await openPractice(app);
  await row(app, "Mirror lines").locator(".resource_row").click();
}

async function download(app: App, page: Page, ...titles: string[]): Promise<void> {
  for (const title of titles) {
    await row(app, title).locator(".download_button").click();
    // The button carries the id under which the phone files the item, and the poll below asks for
    // that id.
    const nid = await row(app, title).locator(".download_button").getAttribute("nid");
    // The click merely starts the download, so the phone is asked until it has the file. The next
    // title follows after that.
    await expect
      .poll(() => app.run(({ Platform }, id) => Platform.isFileAvailableInInternalMemory(id ?? ""), nid))
      .toBe(true);
  }
  // Downloaded packages depend on this hidden frame. It has to be ready before the network goes,
  // as it could not be loaded afterwards.
  await page.locator("#hatch.ready").waitFor({ state: "attached" });
  await app.goOffline();
}

test("notes and the index lie over a video, and next walks on through every kind", async ({ app }) => {
  await app.start("student@school.test", "generic");
  await openPractice(app);
  await openItem(app, "Corners and turns");
  await app.find("video").waitFor();
  const choose = async (entry: string) => {
    await app.tapOverVideo("#video-menu-icon");
    await app.find(entry).click();
  };
  await choose("#right-menu-index");
  await app.find(".index_item").last().click();
  // The last entry of the index must move the video itself, so its time is polled until the jump
  // has happened.
  await expect
    .poll(() => app.find("video").evaluate((video: HTMLVideoElement) => video.currentTime))
    .toBeGreaterThan(20);

  await choose("#video-right-menu-notes");
  await app.find("#notes_submit").click();
  await expect(app.find("#alert_dialog")).toContainText("Please enter some notes");
  // Two steps back are needed, one for the warning and one for the notes beneath it.
  await back(app);
  await back(app);
  await expect(app.find("dialog")).toHaveCount(0);
  for (const note of ["One", "Two"]) {
    await choose("#video-right-menu-notes");
    // The time is set while the notes are open, and both are expected at 5 seconds below. "&& 0"
    // turns the result into a plain number, as the video element itself can't be passed out of the
    // page.
    await app.find("video").evaluate((video: HTMLVideoElement) => Object.assign(video, { currentTime: 5 }) && 0);
    await app.find("#notes_text").fill(note);
    await app.find("#notes_submit").click();
  }
  // The notes are read from the phone and not from the screen. The item's id comes from the first
  // hit of the same search.
  const notes = await app.run(({ Platform }) => {
    const [{ nid }] = JSON.parse(Platform.searchObject("Corners and turns", "workout", 1, 0, "")).search;
    return Platform.getAllNotesByUserID("9001", nid);
  });
  expect(JSON.parse(notes).notes).toMatchObject([
    { note: "One", duration: 5 },
    { note: "Two", duration: 5 },
  ]);

  // What each press of next must bring, in the order of the list. The last step arrives at a video
  // again.
  for (const content of [
    framed(app).locator("#board button").first(),
    app.find(".inline_html_content"),
    app.find(".document_content_link"),
    framed(app).locator("h1"),
    app.find("video"),
  ]) {
    await app.tapOverVideo(".res-next-icon");
    await expect(content).toBeVisible();
  }
  // One step back is enough after five items, because going on with next must not pile up screens
  // over the search.
  await back(app);
  await expect(app.find(".search_wrapper")).toHaveCount(1);
});

test("a downloaded package runs offline, out of reach of the phone", async ({ app, page }) => {
  await app.start("student@school.test", "generic");
  await openPractice(app);
  await download(app, page, "Mirror painter");
  await row(app, "Mirror painter").locator(".resource_row").click();
  await framed(app).locator("#board button").first().click();
  // One press marks two cells, so the package's own script is at work although there is no
  // network.
  await expect(framed(app).locator('[aria-pressed="true"]')).toHaveCount(2);
  // The tries run inside the package's frame and ask for the phone, for further frames in the top
  // window, for databases and for the app's cache.
  const reach = await framed(app)
    .locator("img")
    .evaluate(async (picture: HTMLImageElement) => {
      const tries = [
        () => Reflect.get(window.parent, "Platform"),
        () => (window.top?.length ?? 0) > 1,
        async () => (await indexedDB.databases()).length,
        () => caches.has("app"),
      ];
      // Rejects if the picture could not be loaded, so it checks the package's files offline as
      // well.
      await picture.decode();
      // Starting from a resolved promise turns an error thrown at once into a rejection. A try
      // that throws and one that finds nothing both count as false.
      return Promise.all(
        tries.map((attempt) =>
          Promise.resolve()
            .then(attempt)
            .then(Boolean, () => false),
        ),
      );
    });
  expect(reach).toEqual([false, false, false, false]);

  // Nor do the app's own pages get the phone when a package opens one in its place.
  app.expectedError = /is not defined/;
  // The wait is set up before the frame leaves its page, or the event could be missed.
  const opened = page.waitForEvent("framenavigated");
  await framed(app)
    .locator("body")
    .evaluate((_body, phone) => window.location.replace(`${phone}pages/index.html`), new URL("/", page.url()).href);
  const place = await opened;
  await place.waitForLoadState();
  // The app's page does open in the frame, but without Platform. Its scripts then stumble over the
  // undefined name, which is the error expected above.
  expect(await place.evaluate(() => [window.location.pathname, "Platform" in window])).toEqual([
    "/pages/index.html",
    false,
  ]);
});

test("a package can't put a page in the app's place, keep the app from starting or outlive a reset", async ({
  app,
  page,
}) => {
  await app.start("student@school.test", "generic");
  await openPractice(app);
  await download(app, page, "Mirror painter");
  // download has cut the network, and the reload further down is meant to run with it.
  await app.goOnline();
  await row(app, "Mirror painter").locator(".resource_row").click();
  app.expectedError = /navigat/;
  await framed(app)
    .locator("body")
    .evaluate(async (body) => {
      // Set on click because browsers grant more to a page that has just been touched. The press
      // on the board below sets it off, and its result is left on the body for the test to read.
      body.onclick = () => {
        body.dataset.opened = String(window.open("about:blank"));
        Object.assign(window.top ?? {}, { location: "about:blank" });
      };
      const takeover = new Response("<h1>Taken over</h1>", { headers: { "content-type": "text/html" } });
      // The page is put into a cache of its own and into those that the package can see. A
      // response's body can be read just once, hence the clone for each.
      for (const name of ["pages", ...(await caches.keys())])
        await (await caches.open(name)).put("/device/hatch.html", takeover.clone());
      // 200 cookies of 4000 characters come to 800,000. Even if the browser drops some, far more
      // than the 100,000 that kept looks for should stay.
      for (let at = 0; at < 200; at++) await cookieStore.set(String(at), "x".repeat(4000));
      localStorage.setItem("note", "mine");
    });
  await framed(app).locator("#board button").first().click();
  await expect(framed(app).locator('[aria-pressed="true"]')).toHaveCount(2);
  // Nor get hold of a window that would outlive it.
  await expect(framed(app).locator("body")).toHaveAttribute("data-opened", "null");

  await page.reload();
  await expect(app.find(".home_tile").first()).toBeVisible();
  // The hidden frame shares its storage with the package, so what the package has left can be
  // looked up there.
  const hidden = page.frameLocator("#hatch").locator("html");
  const kept = () =>
    hidden.evaluate(async () => [document.cookie.length > 100_000, localStorage.length, (await caches.keys()).length]);
  await page.locator("#hatch.ready").waitFor({ state: "attached" });
  await expect(hidden).toHaveText("");
  // The cookies, the note and the cache are still there after the reload. This shows that the
  // reset has something to clear, so the zeros further down mean something.
  expect(await kept()).toEqual([true, 1, 1]);
  await page.evaluate(() => Platform.deleteDatabase());
  await page.locator("#hatch.ready").waitFor({ state: "attached" });
  expect(await kept()).toEqual([false, 0, 0]);
});

test("a window that a package has opened can't answer for the phone when the next one starts", async ({
  app,
  page,
}) => {
  await app.start("student@school.test", "generic");
  await openPractice(app);
  await download(app, page, "Mirror painter", "Number patterns");
  await row(app, "Mirror painter").locator(".resource_row").click();
  // Set up before the package opens its window, as the event may come before evaluate returns.
  const opened = page.context().waitForEvent("page");
  await framed(app)
    .locator("body")
    .evaluate((_body, phone) => {
      // The hidden frame's page is named twice, once with the app's origin as the phone and once
      // with the package's own.
      const frames = [phone, window.origin].map((around) => `${window.origin}/device/hatch.html?phone=${around}`);
      // Answers whatever comes with a port by a page that reads "Replaced". If that answer were
      // used, the last check would find it in place of the lesson.
      const script = `onmessage = ({ ports: [port] }) => port?.postMessage(new Blob(["Replaced"], { type: "text/html" }))`;
      const parts = frames.map((address) => `<iframe src="${address}" onload="focus()"></iframe>`);
      window.open(URL.createObjectURL(new Blob([`<script>${script}</script>`, ...parts], { type: "text/html" })));
    }, new URL(page.url()).origin);
  app.expectedError = /frame-ancestors|favicon/;
  await (await opened).waitForLoadState();
  // In a tab of its own it could open the hidden frame's page too, and speak for that.
  const further = page.context().waitForEvent("page");
  await framed(app)
    .locator("body")
    .evaluate(() => void window.open("/device/hatch.html"));
  const hatch = await further;
  await hatch.waitForLoadState();
  await hatch.evaluate(() => {
    // This page gets the service worker's messages directly, so it needs a listener of its own
    // next to the one in the first window.
    navigator.serviceWorker.onmessage = ({ ports: [port] }) =>
      port?.postMessage(new Blob(["Replaced"], { type: "text/html" }));
  });
  await back(app);
  // Both windows are still open and listening when the second package starts. It must show its own
  // first page all the same.
  await row(app, "Number patterns").locator(".resource_row").click();
  await expect(lesson(app).locator("#place")).toHaveText("Pattern 1 of 3");
});

for (const place of ["online", "downloaded"]) {
  test(`SCORM packages go on where they were left, ${place}`, async ({ app, page }) => {
    test.slow();
    await app.start("student@school.test", "generic");
    await openPractice(app);
    if (place === "downloaded") await download(app, page, "Mirror lines", "Number patterns");
    await row(app, "Mirror lines").locator(".resource_row").click();
    await lesson(app).getByRole("button", { name: "1" }).click();
    await expect(lesson(app).locator("#place")).toHaveText("Shape 2 of 3");
    // Fails if the picture has not come through, which matters most in the downloaded round
    // without a network.
    await lesson(app)
      .locator("img")
      .evaluate((picture: HTMLImageElement) => picture.decode());

    // This one writes its bookmark only as it ends.
    await app.find(".res-next-icon").click();
    // Next has closed the first package and opened the second, and lesson now points to that one.
    await lesson(app).locator("input").fill("15");
    await lesson(app).locator("input").press("Enter");
    // Written through the run-time and not by the package, so that the awkward characters are sure
    // to be stored.
    await askApi(app, "SetValue", "cmi.suspend_data", ODD_TEXT);
    await back(app);
    await row(app, "Number patterns").locator(".resource_row").click();
    await expect(lesson(app).locator("#place")).toHaveText("Pattern 2 of 3");

    await app.find(".res-prev-icon").click();
    await expect(lesson(app).locator("#said")).toHaveText("Welcome back!");
    await lesson(app).getByRole("button", { name: "4" }).click();
    await expect(lesson(app).locator("#place")).toHaveText("Shape 3 of 3");
    // The reload clears what the app holds in memory. The place in the lesson can then come only
    // from what was saved.
    await page.reload();
    await openPractice(app);
    await row(app, "Mirror lines").locator(".resource_row").click();
    await lesson(app).getByRole("button", { name: "0" }).click();
    await expect(lesson(app).locator("#question")).toHaveText("You got 3 of 3.");
    await app.find(".res-next-icon").click();
    await expect(lesson(app).locator("#place")).toHaveText("Pattern 2 of 3");
    // The second package was left after one of its three patterns, which gives "resume" and a
    // score of 1 / 3. The odd text must return letter for letter.
    const kept = ["cmi.entry", "cmi.score.scaled", "cmi.suspend_data"].map((name) => askApi(app, "GetValue", name));
    expect(await Promise.all(kept)).toEqual(["resume", 1 / 3, ODD_TEXT]);
  });
}

test("a SCORM package's windows stay with it, however they are opened", async ({ app, page }) => {
  // Two ways to start a lesson: one page opens it by script as soon as it loads, the other is a
  // frameset that starts the run-time itself and leaves the opening to a menu.
  const launchPages = {
    "mirror-lines": `
      <script>function finish() { lesson.close(); }</script>
      <body onload="lesson = window.open('lesson.html', 'lesson', 'width=800')">Welcome`,
    "number-patterns": `<frameset cols="50%,*" onload="parent.API_1484_11.Initialize('')"><frame src="menu.html"><frame name="content">`,
  };
  // The window is opened empty and gets its address afterwards. That address is relative, so it
  // has to be resolved against the menu's folder.
  const menu = `
    <a href="menu.html?" target="content">Show</a>
    <button onclick="const lesson = window.open('about:blank'); lesson.location = 'lesson.html'">Start</button>`;
  for (const [name, body] of Object.entries(launchPages)) {
    await page.route(`**/${name}/index.html`, (route) => route.fulfill({ contentType: "text/html", body }));
    await page.route(`**/${name}/menu.html*`, (route) => route.fulfill({ contentType: "text/html", body: menu }));
    // The package's real first page is served under the name lesson.html. A continued request goes
    // on to the server, so the replacement for index.html above doesn't catch it.
    await page.route(`**/${name}/lesson.html`, (route) =>
      route.continue({ url: route.request().url().replace("lesson.html", "index.html") }),
    );
  }
  // An opened window appears as one more frame beside the launch page. The last frame is therefore
  // the newest window, or the launch page itself once that is closed.
  const last = framed(app).frameLocator("iframe >> nth=-1");
  await app.start("student@school.test", "generic");
  await openPractice(app);
  await row(app, "Mirror lines").locator(".resource_row").click();
  await last.getByRole("button", { name: "1" }).click();
  await expect(last.locator("#place")).toHaveText("Shape 2 of 3");
  // finish closes the very frame in which this runs. The timeout lets evaluate return before the
  // frame is gone.
  await last.locator("body").evaluate(() => void setTimeout(() => window.opener.finish()));
  await expect(last.locator("body")).toHaveText("Welcome");

  await app.find(".res-next-icon").click();
  // Show loads the menu into the second frame, so that the lesson is opened from one level deeper.
  await lesson(app).frameLocator("frame").first().getByText("Show").click();
  await lesson(app).frameLocator("[name=content]").getByText("Start").click();
  await last.locator("input").fill("15");
  await last.locator("input").press("Enter");
  await expect(last.locator("#place")).toHaveText("Pattern 2 of 3");
  // The lesson writes its bookmark only as it ends.
  await framed(app).getByLabel("Close").click();
  // Opened anew after Close, the lesson must go on at the second pattern and not at the first.
  await lesson(app).frameLocator("[name=content]").getByText("Start").click();
  await expect(last.locator("#place")).toHaveText("Pattern 2 of 3");
});

test("the pages of a SCORM package lead each other, by links, forms and scripts", async ({ app, page }) => {
  // The menu holds four ways to lead on: a link with a target, a script that moves the frame
  // beside it, a window written by hand, and a form with a target of its own.
  const pages: Record<string, string> = {
    index: `<frameset cols="50%,*"><frame src="menu.html"><frame name="content" src="one.html">`,
    menu: `
      <a href="two.html" target="content">Two</a>
      <button onclick="parent.content.location = 'three.html'">Three</button>
      <button onclick="window.open('').document.write('<a href=one.html target=content>One</a>')">Write</button>
      <form action="lesson.html" target="_blank"><input name="unit" value="3"><button>Start</button></form>`,
    one: "First page",
    two: `<button onclick="history.back()">Back</button>`,
    three: "Third page",
    lesson: `<script>onbeforeunload = close; document.write(location.search)</script>
      <button onclick="opener.location = 'one.html'; close()">End</button>`,
  };
  await openPackage(app, page, pages);
  const menu = lesson(app).frameLocator("frame").first();
  const content = lesson(app).frameLocator("[name=content]");
  // Fits a frame that follows another one, which leaves out the launch page and takes the opened
  // window.
  const opened = framed(app).frameLocator("iframe ~ iframe");

  await menu.getByText("Two").click();
  await content.getByText("Back").click();
  await expect(content.locator("body")).toHaveText("First page");
  await menu.getByText("Three").click();
  await expect(content.locator("body")).toHaveText("Third page");
  await menu.getByText("Write").click();
  // The link sits in the opened window but names a frame of the package. It must lead that frame
  // and open nothing new.
  await opened.getByText("One").click();
  await expect(content.locator("body")).toHaveText("First page");
  await framed(app).getByLabel("Close").click();
  await menu.getByText("Start").click();
  // The form's field has to arrive in the address of the new window.
  await expect(opened.locator("body")).toContainText("?unit=3");
  await opened.getByText("End").click();
  // The window was opened from the menu, so opener is the menu's frame. That one changes, and not
  // the content beside it.
  await expect(menu.locator("body")).toHaveText("First page");
});

test("a SCORM package's own variables and messages stay as it knows them", async ({ app, page }) => {
  // The scripts use names like show, content and lead for themselves and tell messages apart by
  // their source. If the app took one of the names or passed on a message under another source,
  // the pages would stop turning.
  const pages: Record<string, string> = {
    index: `
      <script>
        var show = () => { location = "units.html"; };
        onmessage = ({ source, data }) => { if (source === window.content) source.location = data; };
      </script>
      <frameset cols="50%,*"><frame src="menu.html"><frame name="content" src="one.html">`,
    menu: `<button onclick="parent.show()">Units</button>`,
    one: `First page <button onclick="parent.postMessage('two.html', '*')">On</button>`,
    two: "Second page",
    units: `
      <iframe id="content" name="content" src="one.html"></iframe>
      <script>
        var content = document.getElementById("content");
        function lead(address) {
          document.dispatchEvent(new Event("click"));
          content.src = address;
        }
        onmessage = ({ source, data }) => { if (source === content.contentWindow) lead(data); };
      </script>
      <button onclick="lead('one.html')">Again</button>`,
  };
  await openPackage(app, page, pages);
  const content = lesson(app).frameLocator("[name=content]");
  await content.getByText("On").click();
  await expect(content.locator("body")).toHaveText("Second page");
  await lesson(app).frameLocator("frame").first().getByText("Units").click();
  // Two rounds, because Again sets the frame back to its first page. The sender must still be
  // recognised after the frame was led by script.
  for (const _ of ["once", "twice"]) {
    await content.getByText("On").click();
    await expect(content.locator("body")).toHaveText("Second page");
    await lesson(app).getByText("Again").click();
  }
});

test("a SCORM lesson is known by its name or the package's own variable, and led on as soon as it has spoken", async ({
  app,
  page,
}) => {
  // With an empty argument, lesson is known just by the name of its frame; otherwise the page
  // declares it as a variable. menu is both a frame's name and an object of the page, and the
  // object must win.
  const course = (variable: string) => `
    <iframe name="menu" src="menu.html"></iframe>
    <iframe id="lesson" name="lesson" src="one.html"></iframe>
    <script>
      ${variable}
      var menu = { closed: true, units: 0 };
      onmessage = ({ source }) => { if (source === lesson) menu.units++; };
    </script>`;
  // Speaks to the course page and directly afterwards asks the menu to lead the lesson on. The
  // first message must still be credited to the lesson although its page is already on the way
  // out.
  const speak = (next: string) => `
    <button onclick="parent.postMessage('done', '*'); parent.frames[0].postMessage('${next}', '*')">On</button>`;
  await openPackage(app, page, {
    index: course(`var lesson = document.getElementById("lesson").contentWindow;`),
    named: course(""),
    menu: `<script>onmessage = ({ data }) => { parent.lesson.location = data; }</script>`,
    one: speak("two.html"),
    two: `Second page ${speak("three.html")}`,
    three: "Third page",
  });
  const frame = lesson(app).locator("body");
  const content = lesson(app).frameLocator("[name=lesson]");
  const study = async () => {
    for (const place of ["Second page", "Third page"]) {
      await content.getByText("On").click();
      await expect(content.locator("body")).toContainText(place);
    }
    // Two pages were turned, so two messages must have been recognised as the lesson's.
    expect(await frame.evaluate(() => Reflect.get(window, "menu").units)).toBe(2);
  };
  await study();
  // Loads the course afresh without the variable. The count starts at 0 again, so study can expect
  // the same 2.
  await frame.evaluate(() => window.location.assign("named.html"));
  await study();
});

test("a converted document turns its pages, online and downloaded", async ({ app, page }) => {
  await app.start("student@school.test", "generic");
  await openPractice(app);
  const reader = app.find("#ebookview-frame").contentFrame();
  const [heading, box] = [reader.locator("#page-inner h2"), reader.locator("input")];
  await row(app, "mirror book").locator(".resource_row").click();
  await expect(heading).toHaveText("Two halves alike");
  await reader.getByLabel("Next page").click();
  await expect(heading).toHaveText("More than one line");
  // Numbers outside the book and text that is no number are refused, and the box returns to the
  // page that is open.
  for (const typed of ["0", "99", "x"]) {
    await box.fill(typed);
    await box.press("Enter");
    await expect(box).toHaveValue("2");
  }

  app.expectedError = /status of (401|500)|has answered 500/;
  // Each fault is met by turning a page. The 401 brings a dialog and leaves the page as it was,
  // while the 500 puts an error in the page's place.
  await page.context().setExtraHTTPHeaders({ "portal-fault": "401" });
  await box.press("PageDown");
  await app.find("#download_dialog button").click();
  await expect(heading).toHaveText("More than one line");
  await page.context().setExtraHTTPHeaders({ "portal-fault": "500" });
  await box.press("PageDown");
  await expect(reader.locator("#page-inner")).toHaveText("Error Loading Page");
  // The header has to go before the download, which would meet the fault too.
  await page.context().setExtraHTTPHeaders({});
  await reader.getByLabel("Close").click();

  await download(app, page, "mirror book");
  await row(app, "mirror book").locator(".resource_row").click();
  // The size comes from the book's styles, so this shows that they were saved along with the
  // pages.
  await expect(heading).toHaveCSS("font-size", "28px");
  await box.fill("3");
  await box.press("Enter");
  await expect(heading).toHaveText("No line at all");
  // A drag to the right turns back, from page 3 to page 2.
  await app.drag(heading, 150, 0);
  await expect(heading).toHaveText("More than one line");
});

test("a link opens in the browser, and a supporting document is seen after its reading", async ({ app, page }) => {
  await app.start("student@school.test", "generic");
  await openPractice(app);
  // Waits from before the click, since the new tab may open before the click has returned.
  const opened = page.context().waitForEvent("page");
  await row(app, "Make something today").locator(".resource_row").click();
  await expect(await opened).toHaveURL(/\?print=1$/);
  await (await opened).close();

  await app.find("#test_tab").click();
  await expect(app.find(".docs_topic_title_wrapper")).toHaveText("1.1 Free Practice");
  await row(app, "Mirror hunt").locator(".resource_row").click();
  await app.find(".document_content_link").waitFor();
  // The document is marked as seen on the way back to the list, so the mark is looked for after
  // this step.
  await back(app);
  await expect(app.find('.docs_main_wrapper [data-seen="completed"]')).toContainText("Mirror hunt");
});

test("a hit's report leads back to the search", async ({ app }) => {
  await app.start("student@school.test", "generic");
  await app.find(".home_tile").filter({ hasText: "All Skills" }).click();
  await openItem(app, "Halves and quarters");
  await app.find("#quiz_instructions .buttons button").click();
  for (const answer of ["12", "True"]) {
    await app.find(".choice").filter({ hasText: answer }).click();
    await app.find("#flipQuestion").click();
  }
  await expect(app.find("#quiz_wrapper")).toContainText("You got 2 of 2 marks.");
  // A single step must lead from the result past the questions and the instructions to the list of
  // hits.
  await back(app);
  await expect(app.find(".list_heading")).toHaveText("“Halves and quarters”");
});

test("a video outside the subscription shows its preview", async ({ app }) => {
  await app.start("second@school.test", "generic");
  // The second student is asked to verify a number first. The dialog would lie over the tiles.
  await app.find("#mobilenum_verification_cancel").click();
  await app.find(".home_tile").filter({ hasText: "All Skills" }).click();
  // The portal refuses the video itself with a 401, and the preview takes its place.
  app.expectedError = /status of 401/;
  await openItem(app, "Why it gets dark");
  await app.find("#unsubscribed_resource").contentFrame().getByRole("heading", { name: "Why it gets dark" }).click();
  await expect(app.find(".title-overlay-wrapper")).toBeHidden();
  await back(app);
  await expect(app.find(".list_heading")).toHaveText("“Why it gets dark”");
});
