import { elementToPng, waitForImage, ImageLoadError } from '@/services/pictures'
import { clamp } from '@/utils/numbers'
import { withTimeout } from '@/utils/wait'

/**
 * Converts the ticket to a PNG picture. Each stage has a timeout, and its errors name the stage. So the user learns
 * which image is missing.
 */

const TIMEOUTS_MS = { decode: 8000, fonts: 5000, drawing: 18_000, total: 30_000 }

/** The images in the ticket. Each is recognized by a part of its class name. */
const IMAGE_KINDS = [
  { className: 'avatar', kind: 'avatar-image', errorMessage: '头像加载失败，请重新选择头像后再试' },
  { className: 'assistant-qr', kind: 'assistant-qr-image', errorMessage: '助教二维码加载失败，请联系助教重新配置' },
  { className: 'ticket-template', kind: 'ticket-template-image', errorMessage: '票面模板加载失败，请稍后重试' },
]
const getImageKind = (image: HTMLImageElement) =>
  IMAGE_KINDS.find(({ className }) => image.className.includes(className))?.kind ?? 'ticket-image'

class StageError extends Error {
  constructor(
    public ticketGenerationStage: string,
    message: string,
  ) {
    super(message)
  }
}

/** Returns the picture as a data URL. */
export async function generateImage(ticket?: HTMLElement | null): Promise<string> {
  if (!ticket) throw new StageError('ticket-element', 'ticket element not found')
  return runStage('generation-total', TIMEOUTS_MS.total, async () => {
    try {
      return await drawTicket(ticket)
    } catch (error) {
      throw toStageError(error, 'unknown')
    }
  })
}

async function drawTicket(ticket: HTMLElement): Promise<string> {
  const images = [...ticket.querySelectorAll('img')]
  await Promise.all(images.map(prepareImage))
  if (document.fonts) {
    // If the fonts can't be loaded, the ticket is drawn with other ones.
    await runStage('font-ready', TIMEOUTS_MS.fonts, () => document.fonts.ready).catch(() => undefined)
  }
  const drawAtScale = (scale: number) =>
    runStage(`canvas-scale-${scale}`, TIMEOUTS_MS.drawing, () => elementToPng(ticket, scale))
  const scale = clamp(devicePixelRatio || 1, 1, 2)
  if (scale === 1) return drawAtScale(1)
  // A smaller picture needs less memory, so it may work after the larger one has failed.
  return drawAtScale(scale).catch(() => drawAtScale(1))
}

async function prepareImage(image: HTMLImageElement) {
  await waitForImage(image)
  await runStage(`${getImageKind(image)}-decode`, TIMEOUTS_MS.decode, async () => image.decode?.())
}

/** Rejects with a `StageError` if `run` fails or takes too long. */
async function runStage<T>(stage: string, timeoutMs: number, run: () => Promise<T>): Promise<T> {
  try {
    return await withTimeout(run(), timeoutMs, new StageError(stage, `${stage} timeout`))
  } catch (error) {
    throw toStageError(error, stage)
  }
}

function toStageError(error: unknown, stage: string): StageError {
  if (error instanceof StageError) return error
  if (error instanceof ImageLoadError) {
    return new StageError(`${getImageKind(error.image)}-load`, 'ticket image failed to load')
  }
  return new StageError(stage, error instanceof Error ? error.message : String(error))
}

/** Returns what the user reads after `generateImage` has failed. */
export function describeTicketError(error: unknown): string {
  const stage = toStageError(error, 'unknown').ticketGenerationStage
  if (stage === 'generation-total') return '生成入场券超时，请点击重试'
  return IMAGE_KINDS.find(({ kind }) => stage.startsWith(kind))?.errorMessage ?? '图片生成失败，请点击重试'
}
