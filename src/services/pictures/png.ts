import { limitCanvasScale } from '@/utils/canvas'
import { AVATAR_TIMEOUT_MS, BYPASS_CACHE, ImageLoadError, waitForImage } from './loading'

/** With fewer pixels, phones can't read the QR code on a poster. */
const PIXELS_PER_RPX = 2
const BACKGROUND = '#ffffff'

/** Loads the library of `elementToPng` before the user asks for a picture. */
export const preloadElementToPng = () => void import('modern-screenshot').catch(() => undefined)

/**
 * Turns an element into a PNG, and returns its `data:` address. The element is drawn on white and in full, even if
 * parts of it are outside the screen. Waits for its pictures, and rejects with an `ImageLoadError` if one is missing;
 * only avatars (marked `data-face`) may be. `scale` is the number of pixels per CSS pixel.
 */
export async function elementToPng(
  element: HTMLElement,
  scale = PIXELS_PER_RPX / getCssPixelsPerRpx(),
): Promise<string> {
  const images = [...element.querySelectorAll('img')].filter((image) => image.getAttribute('src'))
  const [{ domToCanvas }] = await Promise.all([
    import('modern-screenshot').catch(() => Promise.reject(new Error('网络异常，请稍后再试!'))),
    ...images.map((image) =>
      isAvatar(image) ? waitForImage(image, AVATAR_TIMEOUT_MS).catch(() => image) : waitForImage(image),
    ),
  ])
  const width = element.offsetWidth
  const height = Math.max(element.offsetHeight, element.scrollHeight)

  async function render(requestInit: RequestInit) {
    const missingImages: HTMLImageElement[] = []
    const canvas = await domToCanvas(element, {
      width,
      height,
      scale: limitCanvasScale(width, height, scale),
      backgroundColor: BACKGROUND,
      style: { position: 'relative', inset: 'auto', margin: '0', transform: 'none', overflow: 'visible' },
      fetch: {
        requestInit,
        /**
         * The library calls this for each image that it can't fetch, even if the page shows that image. `imageCopy`
         * belongs to the library's copy of the element, so the page keeps its image.
         */
        placeholderImage(imageCopy) {
          if (imageCopy instanceof HTMLImageElement) missingImages.push(imageCopy)
          // Otherwise the browser would draw its icon for a broken image.
          if (isAvatar(imageCopy)) imageCopy.remove()
          return ''
        },
      },
    })
    return { canvas, missingImages }
  }

  // The page has just loaded the images, so they are usually in the cache.
  let result = await render({ cache: 'force-cache' })
  if (result.missingImages.length) result = await render(BYPASS_CACHE)
  const requiredImage = result.missingImages.find((image) => !isAvatar(image))
  if (requiredImage) throw new ImageLoadError(requiredImage)
  return exportPng(result.canvas)
}

/**
 * Calls `draw` for a white canvas, and returns the PNG's `data:` address. All lengths are in rpx, those in `draw` too.
 */
export async function canvasToPng(
  width: number,
  height: number,
  draw: (context: CanvasRenderingContext2D) => unknown,
  scale = PIXELS_PER_RPX,
): Promise<string> {
  const canvas = document.createElement('canvas')
  canvas.lang = document.documentElement.lang // otherwise Chinese may be drawn in a Japanese font
  const limitedScale = limitCanvasScale(width, height, scale)
  canvas.width = Math.round(width * limitedScale)
  canvas.height = Math.round(height * limitedScale)
  const context = canvas.getContext('2d')!
  context.scale(limitedScale, limitedScale)
  context.fillStyle = BACKGROUND
  context.fillRect(0, 0, width, height)
  await draw(context)
  return exportPng(canvas)
}

/** The root's font size is 100 rpx. */
function getCssPixelsPerRpx(): number {
  return parseFloat(getComputedStyle(document.documentElement).fontSize) / 100
}

function isAvatar({ dataset }: HTMLOrSVGElement): boolean {
  return 'face' in dataset
}

function exportPng(canvas: HTMLCanvasElement): string {
  try {
    const png = canvas.toDataURL('image/png')
    if (!png.startsWith('data:image/png')) throw new Error('图片过大')
    return png
  } finally {
    // iOS limits the memory for canvases, and frees it only when the size is set to 0.
    canvas.width = canvas.height = 0
  }
}
