import { elementToPng, loaded, MissingPicture } from '@/services/pictures'
import { clamp } from '@/utils/numbers'
import { withTimeout } from '@/utils/wait'

/** Turns the ticket's face into a PNG. Every wait has its limit, and a failure names the stage at which it came. */

const LIMITS_MS = { decode: 8000, fonts: 5000, drawing: 18_000, total: 30_000 }

/** By what a picture's class name contains. */
const PICTURES = [
  { mark: 'avatar', kind: 'avatar-image', words: '头像加载失败，请重新选择头像后再试' },
  { mark: 'assistant-qr', kind: 'assistant-qr-image', words: '助教二维码加载失败，请联系助教重新配置' },
  { mark: 'ticket-template', kind: 'ticket-template-image', words: '票面模板加载失败，请稍后重试' },
]
const kindOf = ({ className }: HTMLImageElement) =>
  PICTURES.find(({ mark }) => className.includes(mark))?.kind ?? 'ticket-image'

class StageError extends Error {
  constructor(
    public ticketGenerationStage: string,
    message: string,
  ) {
    super(message)
  }
}

function staged(error: unknown, stage: string): StageError {
  if (error instanceof StageError) return error
  if (error instanceof MissingPicture)
    return new StageError(`${kindOf(error.image)}-load`, 'ticket image failed to load')
  return new StageError(stage, error instanceof Error ? error.message : String(error))
}

const within = <T>(ms: number, stage: string, work: Promise<T>) =>
  withTimeout(work, ms, new StageError(stage, `${stage} timeout`)).catch((error) =>
    Promise.reject(staged(error, stage)),
  )

async function ready(image: HTMLImageElement) {
  await loaded(image)
  await within(LIMITS_MS.decode, `${kindOf(image)}-decode`, image.decode?.() ?? Promise.resolve())
}

async function render(face: HTMLElement): Promise<string> {
  await Promise.all([...face.querySelectorAll('img')].map(ready))
  if (document.fonts) await within(LIMITS_MS.fonts, 'font-ready', document.fonts.ready).catch(() => undefined)
  const draw = (scale: number) => within(LIMITS_MS.drawing, `canvas-scale-${scale}`, elementToPng(face, scale))
  const scale = clamp(devicePixelRatio || 1, 1, 2)
  return scale > 1 ? draw(scale).catch(() => draw(1)) : draw(1)
}

export async function generateImage(face?: HTMLElement | null): Promise<string> {
  if (!face) throw new StageError('ticket-element', 'ticket element not found')
  return within(
    LIMITS_MS.total,
    'generation-total',
    render(face).catch((error) => Promise.reject(staged(error, 'unknown'))),
  )
}

/** What the visitor is told of a failure. */
export function wordsFor(error: unknown): string {
  const stage = staged(error, 'unknown').ticketGenerationStage
  if (stage === 'generation-total') return '生成入场券超时，请点击重试'
  return PICTURES.find(({ kind }) => stage.startsWith(kind))?.words ?? '图片生成失败，请点击重试'
}
