/** Draws text on a poster, and saves the poster to the album. */

import { toast } from '@/platform/feedback'
import { savePicture } from '@/services/pictures'

const INVALID_PICTURE_TEXT = '请刷新重试'

/**
 * Saves a poster to the album. `picture` is the path of a file or a `data:` URL. An empty string means that there is no
 * poster.
 */
export async function savePoster(picture: string) {
  if (!picture) {
    toast(INVALID_PICTURE_TEXT, 2000)
    return
  }
  await savePicture(
    picture,
    { saved: '保存成功', failed: '保存失败', invalid: INVALID_PICTURE_TEXT },
    { showIcon: true },
  )
}

interface TextOptions {
  /** The left end of the text's baseline. */
  x: number
  y: number
  /** A weight and a size, such as `bold 32px`. */
  font: string
  color: string
}

export function drawText(context: CanvasRenderingContext2D, text: string, { x, y, font, color }: TextOptions) {
  context.font = `${font} Arial, sans-serif`
  context.fillStyle = color
  context.fillText(text, x, y)
}
