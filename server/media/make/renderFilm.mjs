/*
 * Turns the description of a film into a video by way of a web page. CSS animations on a single
 * page contain the whole film, a browser saves it frame by frame as pictures, and ffmpeg joins
 * these with a generated melody. The pictures and the melody must be complete in the temporary
 * folder before ffmpeg reads them. Films rendered at the same time need separate folders, because
 * the names of their pictures are the same.
 */
import { mkdirSync } from 'node:fs'
import { drawEmoji } from '../../core/pictures/icons.ts'
import { createSvg } from '../../core/pictures/svg.ts'
import { createMelody, getMelodyInput } from './audio.mjs'
import { launchBrowser } from './browser.mjs'
import { ffmpeg } from './ffmpeg.mjs'

/**
 * Scenes start this far apart, but the animation of each lasts 0.4 seconds longer, so one scene
 * fades out while the next fades in.
 */
const SCENE_SECONDS = 3.2
/**
 * Decides both the time shown in each picture and the rate at which ffmpeg reads the pictures,
 * which keeps the film at its intended speed.
 */
const FRAMES_PER_SECOND = 25
const SECONDS_PER_NOTE = 0.4

/** Creates an animated film with a melody. `film` is one of the films in `films.mjs`. */
export async function renderFilm(film, file, temporaryFolder) {
  const seconds = film.scenes.length * SCENE_SECONDS
  const melodyFile = `${temporaryFolder}/melody.raw`
  mkdirSync(temporaryFolder, { recursive: true })
  await renderFrames(film, seconds * FRAMES_PER_SECOND, temporaryFolder)
  createMelody(melodyFile, seconds, SECONDS_PER_NOTE)
  // The sound fades out over the last 1.2 seconds: with four scenes, from 11.6 to 12.8. With a VP9
  // bit rate of 0, `-crf` alone sets the quality.
  ffmpeg(
    { '-framerate': FRAMES_PER_SECOND, '-i': `${temporaryFolder}/%04d.jpg` },
    getMelodyInput(melodyFile),
    {
      '-af': `volume=2,afade=t=out:st=${seconds - 1.2}:d=1.2`,
      '-pix_fmt': 'yuv420p',
      '-c:v': 'libvpx-vp9',
      '-crf': 35,
      '-b:v': 0,
      '-threads': 2,
      '-cpu-used': 4,
      '-row-mt': 1,
      '-c:a': 'libopus',
      '-b:a': '40k',
    },
    file,
  )
}

/**
 * Saves each frame of the web page as a picture. The animations are paused at the time of the frame, so the speed of
 * the computer doesn't matter.
 */
async function renderFrames(film, frameCount, folder) {
  const browser = await launchBrowser()
  const page = await browser.newPage({ viewport: { width: film.width, height: film.height } })
  await page.setContent(createHtml(film))
  for (let frame = 0; frame < frameCount; frame++) {
    // The function runs inside the page, where this module's constants don't exist, so the time is
    // passed to it, in milliseconds: frame 40 is at 40 * 1000 / 25 = 1600.
    await page.evaluate(
      (time) => {
        for (const animation of document.getAnimations()) {
          animation.pause()
          // This time includes an animation's delay, so one value suits them all: at 4000, the
          // second scene, delayed by 3200, is 800 milliseconds into its fade and stay.
          animation.currentTime = time
        }
      },
      (frame * 1000) / FRAMES_PER_SECOND,
    )
    // The four digits must match `%04d` in `renderFilm`: frame 7 becomes `0007.jpg`.
    await page.screenshot({ path: `${folder}/${String(frame).padStart(4, '0')}.jpg`, type: 'jpeg', quality: 95 })
  }
  await browser.close()
}

/** Positions are shares of the film's width and height, and the size is a share of that of the main emoji. */
const CLOUDS = [
  { x: 0.04, y: 0.08, size: 0.3 },
  { x: 0.58, y: 0.14, size: 0.42 },
  { x: -0.2, y: 0.3, size: 0.24 },
]

function createHtml({ width, height, skyColors, hillColors, textColor, scenes }) {
  const size = Math.min(width, height) * 0.43
  const clouds = CLOUDS.map((cloud) => {
    const position = `left:${cloud.x * width}px;top:${cloud.y * height}px`
    return `<div class="cloud" style="${position}">${createEmojiSvg('cloud', size * cloud.size)}</div>`
  })
  const scenesHtml = scenes.map(({ emoji, text }, index) => {
    const delay = `animation-delay:${index * SCENE_SECONDS}s`
    return `<div class="scene" style="${delay}">
      <div class="emoji">${createEmojiSvg(emoji, size, 0.96)}</div>
      ${text}
    </div>`
  })
  // Later elements cover earlier ones, so the clouds are behind the hills and the scenes in front.
  // The scenes must also stay at the end for `.scene:last-child` to find the last one, which
  // remains visible instead of fading out.
  return `<!doctype html><meta charset="utf-8">
  <style>
    body { margin: 0; width: ${width}px; height: ${height}px; overflow: hidden; background: linear-gradient(${skyColors}); font: 700 ${size * 0.2}px 'Noto Sans CJK SC'; color: ${textColor}; text-align: center }
    .hill, .cloud, .scene { position: absolute; left: 0 }
    .hill { bottom: 0; animation: move-hill linear both }
    .cloud { animation: move-cloud 20s linear both; opacity: .75 }
    .scene { inset: 0; display: flex; flex-direction: column; align-items: center; justify-content: center; gap: ${size * 0.12}px; box-sizing: border-box; padding-bottom: ${height * 0.13}px; animation: show-scene ${SCENE_SECONDS + 0.4}s both }
    .scene:last-child { animation-name: show-last-scene }
    .emoji { display: grid; place-items: center; width: ${size * 1.24}px; height: ${size * 1.24}px; border-radius: 50%; background: #ffffff70 }
    .emoji svg { animation: sway 1.6s ease-in-out infinite alternate }
    @keyframes move-hill { to { transform: translateX(-${width * 0.3}px) } }
    @keyframes move-cloud { from { transform: translateX(0) } to { transform: translateX(${width * 0.4}px) } }
    @keyframes sway { from { transform: translateY(3%) rotate(-4deg) } to { transform: translateY(-3%) rotate(4deg) } }
    @keyframes show-scene { 0% { opacity: 0; transform: translateY(30px) scale(.94) } 14%, 88% { opacity: 1; transform: none } 100% { opacity: 0; transform: translateY(-20px) } }
    @keyframes show-last-scene { 0% { opacity: 0; transform: translateY(30px) scale(.94) } 14%, 100% { opacity: 1; transform: none } }
  </style>
  ${clouds.join('')}
  ${createHill(hillColors[0], width, height * 0.2, 18)}
  ${createHill(hillColors[1], width, height * 0.11, 12)}
  ${scenesHtml.join('')}`
}

/** `scale` leaves a margin around the emoji. */
const createEmojiSvg = (emoji, size, scale = 1) =>
  createSvg(size, size, [drawEmoji(emoji, { x: size / 2, y: size / 2, size: size * scale })])

/** Two waves, 140 wide and 30 high. */
const HILL_PATH = 'M0 12Q20-6 50 8T100 8 140 10V30H0Z'

/** The hill is wider than the film, because it moves to the left. */
const createHill = (color, filmWidth, height, seconds) =>
  `<svg class="hill" width="${filmWidth * 1.4}" height="${height}" viewBox="0 0 140 30" preserveAspectRatio="none"
    style="animation-duration:${seconds}s"><path d="${HILL_PATH}" fill="${color}"/></svg>`
