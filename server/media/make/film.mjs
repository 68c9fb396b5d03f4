/*
 * Turns a list of scenes, each a picture with words, into a video with music. `page` lays out all
 * scenes in one HTML page, where CSS animations with staggered delays form a single timeline.
 * `shoot` moves this timeline forward in a browser, saves a screenshot per frame, and lets ffmpeg
 * join the pictures with the melody.
 */
import { mkdirSync } from 'node:fs'
import { chromium } from '@playwright/test'
import { art, svg } from '../../core/pictures/artwork.ts'
import { ffmpeg, tune, tuneInput } from './sound.mjs'

/**
 * Seconds from the start of one scene to the next. Each scene is animated for 0.4 seconds longer,
 * so it fades out from about 3.17 to 3.6 seconds while the next one, which starts at 3.2, fades
 * in.
 */
const sceneTime = 3.2
const framesPerSecond = 25

function page({ width, height, sky, hills, ink, scenes }) {
  const size = Math.min(width, height) * 0.43
  const picture = (name) => svg(size, size, art(name, size / 2, size / 2, size * 0.96))
  // A hill is 1.4 times as wide as the page and drifts left by 0.3 widths, so 1.1 widths remain
  // and its right edge stays out of sight. Change both factors together.
  const hill = (colour, top, seconds) =>
    `<svg class="hill" style="bottom:0;animation-duration:${seconds}s" width="${width * 1.4}" height="${top}" viewBox="0 0 140 30" preserveAspectRatio="none"><path d="M0 12Q20-6 50 8T100 8 140 10V30H0Z" fill="${colour}"/></svg>`
  // The scenes must remain the last elements: this paints them above the hills and clouds, and
  // `:last-child` gives the final scene the keyframes that don't fade out. The fill mode `both`
  // hides a scene before its delay has passed.
  return `<!doctype html><meta charset="utf-8"><style>
    body { margin: 0; width: ${width}px; height: ${height}px; overflow: hidden; background: linear-gradient(${sky}); font: 700 ${size * 0.2}px 'Noto Sans CJK SC'; color: ${ink}; text-align: center }
    .hill, .cloud, .scene { position: absolute; left: 0 }
    .hill { animation: drift linear both } .cloud { animation: sail 20s linear both; opacity: .75 }
    .scene { inset: 0; display: flex; flex-direction: column; align-items: center; justify-content: center; gap: ${size * 0.12}px; box-sizing: border-box; padding-bottom: ${height * 0.13}px; animation: scene ${sceneTime + 0.4}s both }
    .scene:last-child { animation-name: last }
    .thing { display: grid; place-items: center; width: ${size * 1.24}px; height: ${size * 1.24}px; border-radius: 50%; background: #ffffff70 }
    .thing svg { animation: sway 1.6s ease-in-out infinite alternate }
    @keyframes drift { to { transform: translateX(-${width * 0.3}px) } }
    @keyframes sail { from { transform: translateX(0) } to { transform: translateX(${width * 0.4}px) } }
    @keyframes sway { from { transform: translateY(3%) rotate(-4deg) } to { transform: translateY(-3%) rotate(4deg) } }
    @keyframes scene { 0% { opacity: 0; transform: translateY(30px) scale(.94) } 14%, 88% { opacity: 1; transform: none } 100% { opacity: 0; transform: translateY(-20px) } }
    @keyframes last { 0% { opacity: 0; transform: translateY(30px) scale(.94) } 14%, 100% { opacity: 1; transform: none } }
  </style>
  ${[
    [0.04, 0.08, 0.3],
    [0.58, 0.14, 0.42],
    [-0.2, 0.3, 0.24],
  ]
    .map(
      ([x, y, part]) =>
        `<div class="cloud" style="left:${x * width}px;top:${y * height}px">${svg(size * part, size * part, art('cloud', (size * part) / 2, (size * part) / 2, size * part))}</div>`,
    )
    .join('')}
  ${hill(hills[0], height * 0.2, 18)}${hill(hills[1], height * 0.11, 12)}
  ${scenes.map(([name, words], index) => `<div class="scene" style="animation-delay:${index * sceneTime}s"><div class="thing">${picture(name)}</div>${words}</div>`).join('')}`
}

/** Draws the film frame by frame, so that it moves evenly however slow the machine is. */
export async function shoot(film, file, scratch) {
  // Five scenes result in 16 seconds, and thus in 400 frames.
  const seconds = film.scenes.length * sceneTime
  mkdirSync(scratch, { recursive: true })
  const browser = await chromium.launch({
    executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium',
    args: ['--no-sandbox'],
  })
  const tab = await browser.newPage({ viewport: { width: film.width, height: film.height } })
  await tab.setContent(page(film))
  for (let frame = 0; frame < seconds * framesPerSecond; frame++) {
    // Paused animations can't move on while the screenshot is taken. The time includes each
    // animation's delay, so one value fits all scenes: frame 80 is set to 3200 ms, exactly when
    // the second scene begins.
    await tab.evaluate(
      (time) =>
        document.getAnimations().forEach((move) => {
          move.pause()
          move.currentTime = time
        }),
      (frame * 1000) / framesPerSecond,
    )
    // The four digits and the start at 0 match the pattern `%04d.jpg` that ffmpeg reads below.
    await tab.screenshot({ path: `${scratch}/${String(frame).padStart(4, '0')}.jpg`, type: 'jpeg', quality: 95 })
  }
  await browser.close()
  tune(`${scratch}.raw`, seconds, 0.4)
  // The sound fades out during the last 1.2 seconds, so from 14.8 seconds on in a film of 16. For
  // VP9, a bit rate of 0 lets `-crf` alone determine the quality.
  ffmpeg(
    '-framerate',
    String(framesPerSecond),
    '-i',
    `${scratch}/%04d.jpg`,
    ...tuneInput(`${scratch}.raw`),
    '-af',
    `volume=2,afade=t=out:st=${seconds - 1.2}:d=1.2`,
    '-pix_fmt',
    'yuv420p',
    '-c:v',
    'libvpx-vp9',
    '-crf',
    '35',
    '-b:v',
    '0',
    '-threads',
    '2',
    '-cpu-used',
    '4',
    '-row-mt',
    '1',
    '-c:a',
    'libopus',
    '-b:a',
    '40k',
    file,
  )
}
