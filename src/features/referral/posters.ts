import { toast } from '@/platform/feedback'
import { savePicture } from '@/services/pictures'

const NOTHING_TO_SAVE = '请刷新重试'

/** Saves a poster to the album. `picture` is a file's path or a `data:` URL. */
export async function savePoster(picture: string) {
  if (!picture) return toast(NOTHING_TO_SAVE, 2000)
  await savePicture(picture, { saved: '保存成功', failed: '保存失败', invalid: NOTHING_TO_SAVE, icons: true })
}

/** Draws a text on a poster. `font` is a weight and size, such as "bold 32px". */
export function drawText(
  context: CanvasRenderingContext2D,
  text: string,
  x: number,
  y: number,
  font: string,
  color: string,
) {
  context.font = `${font} Arial, sans-serif`
  context.fillStyle = color
  context.fillText(text, x, y)
}
