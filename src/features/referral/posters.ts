import { toast } from '@/platform/feedback'
import { savePicture } from '@/services/pictures'

const NOTHING_TO_SAVE = '请刷新重试'

/** Takes a file's path or a `data:` address. */
export async function savePoster(picture: string) {
  if (!picture) return toast(NOTHING_TO_SAVE, 2000)
  await savePicture(picture, { saved: '保存成功', failed: '保存失败', unwritten: NOTHING_TO_SAVE, icons: true })
}

export function write(pen: CanvasRenderingContext2D, text: string, x: number, y: number, font: string, colour: string) {
  pen.font = `${font} Arial, sans-serif`
  pen.fillStyle = colour
  pen.fillText(text, x, y)
}
