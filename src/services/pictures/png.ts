import { fittingScale } from '@/utils/canvas'
import { ANEW, FACE_PATIENCE_MS, loaded, MissingPicture } from './loading'

/** With fewer, a poster's QR code can't be read. */
const PIXELS_TO_THE_RPX = 2
const GROUND = '#ffffff'

const pixelsOfRpx = () => parseFloat(getComputedStyle(document.documentElement).fontSize) / 100

function exported(canvas: HTMLCanvasElement): string {
  try {
    const png = canvas.toDataURL('image/png')
    if (!png.startsWith('data:image/png')) throw new Error('图片过大')
    return png
  } finally {
    // iOS counts a canvas against the app until its size is taken away.
    canvas.width = canvas.height = 0
  }
}

/** Fetches the library ahead of the tap. */
export const prepareElementToPng = () => void import('modern-screenshot').catch(() => undefined)

const isFace = ({ dataset }: HTMLOrSVGElement) => 'face' in dataset

/**
 * An element as a PNG's `data:` address: whole, on white, also from outside the screen. Waits for its pictures, and
 * fails with `MissingPicture` rather than leave one out, but for portraits (`data-face`). `scale` is in pixels to the CSS
 * pixel.
 */
export async function elementToPng(element: HTMLElement, scale = PIXELS_TO_THE_RPX / pixelsOfRpx()): Promise<string> {
  const images = [...element.querySelectorAll('img')].filter((image) => image.getAttribute('src'))
  const [{ domToCanvas }] = await Promise.all([
    import('modern-screenshot').catch(() => Promise.reject(new Error('网络异常，请稍后再试!'))),
    ...images.map((image) => (isFace(image) ? loaded(image, FACE_PATIENCE_MS).catch(() => image) : loaded(image))),
  ])
  const width = element.offsetWidth
  const height = Math.max(element.offsetHeight, element.scrollHeight)
  let missing: HTMLImageElement[] = []
  function copy(requestInit: RequestInit) {
    missing = []
    return domToCanvas(element, {
      width,
      height,
      scale: fittingScale(width, height, scale),
      backgroundColor: GROUND,
      style: { position: 'relative', inset: 'auto', margin: '0', transform: 'none', overflow: 'visible' },
      fetch: {
        requestInit,
        // A picture can be on the screen and still be refused to the script that copies it.
        placeholderImage(one) {
          if (one instanceof HTMLImageElement) missing.push(one)
          if (isFace(one)) one.remove() // else the sign of a broken picture is drawn in its place
          return ''
        },
      },
    })
  }
  let canvas = await copy({ cache: 'force-cache' })
  if (missing.length) canvas = await copy(ANEW)
  const needed = missing.find((image) => !isFace(image))
  if (needed) throw new MissingPicture(needed)
  return exported(canvas)
}

/** What `draw` paints on a white canvas, as a PNG's `data:` address. All lengths, the pen's too, are in rpx. */
export async function canvasToPng(
  width: number,
  height: number,
  draw: (pen: CanvasRenderingContext2D) => unknown,
  scale = PIXELS_TO_THE_RPX,
): Promise<string> {
  const canvas = document.createElement('canvas')
  canvas.lang = document.documentElement.lang // outside the page, its letters may come from another language's font
  const fitting = fittingScale(width, height, scale)
  canvas.width = Math.round(width * fitting)
  canvas.height = Math.round(height * fitting)
  const pen = canvas.getContext('2d')!
  pen.scale(fitting, fitting)
  pen.fillStyle = GROUND
  pen.fillRect(0, 0, width, height)
  await draw(pen)
  return exported(canvas)
}
