import { limitCanvasScale } from '@/utils/canvas'
import { AVATAR_TIMEOUT_MS, BYPASS_CACHE, ImageLoadError, waitForImage } from './loading'

/** Lengths in the designs are in rpx. With fewer pixels, phones can't read the QR code on a poster. */
const PIXELS_PER_RPX = 2
const BACKGROUND = '#ffffff'

/** Loads the library of `elementToPng` before the user asks for a picture. */
export function preloadElementToPng() {
  loadLibrary().catch(() => undefined) // `elementToPng` tries again.
}

/**
 * Turns an element into a PNG, and returns its `data:` address. The element is drawn on white and in its whole height,
 * even if parts of it are outside the screen. Rejects with an `ImageLoadError` if one of its images can't be loaded.
 * Avatars, which are marked with `data-face`, are left out instead.
 *
 * `scale` is the number of pixels in the picture for each CSS pixel.
 */
export async function elementToPng(
  element: HTMLElement,
  scale = PIXELS_PER_RPX / getCssPixelsPerRpx(),
): Promise<string> {
  await Promise.all([loadLibrary(), waitForImages(element)])
  const { canvas, missingImages } = await renderWithRetry(element, scale)
  try {
    const requiredImage = missingImages.find((image) => !isAvatar(image))
    if (requiredImage) throw new ImageLoadError(requiredImage)
    return toPngAddress(canvas)
  } finally {
    releaseCanvas(canvas)
  }
}

/**
 * Creates a white canvas, calls `draw` for it, and returns the `data:` address of the PNG.
 *
 * `scale` is the number of pixels for each unit of length. By default, the unit is rpx, also for what `draw` does.
 */
export async function drawPng(
  width: number,
  height: number,
  draw: (context: CanvasRenderingContext2D) => unknown,
  scale = PIXELS_PER_RPX,
): Promise<string> {
  const canvas = document.createElement('canvas')
  canvas.lang = document.documentElement.lang // otherwise Chinese may be drawn in a Japanese font
  const possibleScale = limitCanvasScale(width, height, scale)
  canvas.width = Math.round(width * possibleScale)
  canvas.height = Math.round(height * possibleScale)
  try {
    const context = canvas.getContext('2d')
    if (!context) throw createTooLargeError() // iOS has no memory left for canvases.
    context.scale(possibleScale, possibleScale)
    context.fillStyle = BACKGROUND
    context.fillRect(0, 0, width, height)
    await draw(context)
    return toPngAddress(canvas)
  } finally {
    releaseCanvas(canvas)
  }
}

/** The font size of the root element is 100 rpx. */
function getCssPixelsPerRpx(): number {
  return parseFloat(getComputedStyle(document.documentElement).fontSize) / 100
}

/** The browser keeps the library, so only the first call loads it. */
async function loadLibrary() {
  try {
    return await import('modern-screenshot')
  } catch {
    throw new Error('网络异常，请稍后再试!')
  }
}

async function waitForImages(element: HTMLElement) {
  const images = [...element.querySelectorAll('img')].filter((image) => image.getAttribute('src'))
  await Promise.all(
    images.map((image) =>
      isAvatar(image) ? waitForImage(image, AVATAR_TIMEOUT_MS).catch(() => undefined) : waitForImage(image),
    ),
  )
}

function isAvatar({ dataset }: HTMLOrSVGElement): boolean {
  return 'face' in dataset
}

/** The page has just loaded the images, so they are usually in the cache. If any is missing, all are loaded again. */
async function renderWithRetry(element: HTMLElement, scale: number) {
  const result = await renderElement(element, scale, { cache: 'force-cache' })
  if (!result.missingImages.length) return result
  releaseCanvas(result.canvas)
  return renderElement(element, scale, BYPASS_CACHE)
}

/** Draws the element on a canvas. The library requests all images again, with `requestInit`. */
async function renderElement(element: HTMLElement, scale: number, requestInit: RequestInit) {
  const { domToCanvas } = await loadLibrary()
  const width = element.offsetWidth
  const height = Math.max(element.offsetHeight, element.scrollHeight)
  const missingImages: HTMLImageElement[] = []
  const canvas = await domToCanvas(element, {
    width,
    height,
    scale: limitCanvasScale(width, height, scale),
    backgroundColor: BACKGROUND,
    // Wherever the element is on its page, it fills the canvas.
    style: { position: 'relative', inset: 'auto', margin: '0', transform: 'none', overflow: 'visible' },
    fetch: {
      requestInit,
      /**
       * The library calls this for each image that it can't fetch, even if the page shows that image. `imageCopy`
       * belongs to the library's copy of the element, so the page keeps its image.
       */
      placeholderImage(imageCopy) {
        if (imageCopy instanceof HTMLImageElement) missingImages.push(imageCopy)
        // Without this, the browser would draw its icon for a broken image.
        if (isAvatar(imageCopy)) imageCopy.remove()
        return ''
      },
    },
  })
  return { canvas, missingImages }
}

function toPngAddress(canvas: HTMLCanvasElement): string {
  const address = canvas.toDataURL('image/png')
  // For a canvas that is too large, browsers return "data:,".
  if (!address.startsWith('data:image/png')) throw createTooLargeError()
  return address
}

const createTooLargeError = () => new Error('图片过大')

/** iOS limits the memory for canvases, and frees it only when the size is set to 0. */
function releaseCanvas(canvas: HTMLCanvasElement) {
  canvas.width = 0
  canvas.height = 0
}
