/**
 * Draws the ticket as a PNG picture. If that fails, the error names the stage that has failed, such as
 * `avatar-image-load`, and `describeTicketError` returns a message for the user.
 */

import { elementToPng, waitForImage, ImageLoadError } from '@/services/pictures'
import { clamp } from '@/utils/numbers'
import { undefinedOnError, withTimeout } from '@/utils/wait'

/** If the ticket has to be drawn twice, `total` may leave less than `drawing` for the second time. */
const TIMEOUTS_MS = { decode: 8000, fonts: 5000, drawing: 18_000, total: 30_000 }

/** The images in the ticket have these class names. Their stages begin with the same name and `-image`. */
const IMAGE_CLASSES = ['avatar', 'assistant-qr', 'ticket-template']

const TOTAL_STAGE = 'generation-total'

/** What the user reads if a stage has failed whose name begins with `stagePrefix`. */
const USER_MESSAGES = [
  { stagePrefix: 'avatar-image', message: '头像加载失败，请重新选择头像后再试' },
  { stagePrefix: 'assistant-qr-image', message: '助教二维码加载失败，请联系助教重新配置' },
  { stagePrefix: 'ticket-template-image', message: '票面模板加载失败，请稍后重试' },
  { stagePrefix: TOTAL_STAGE, message: '生成入场券超时，请点击重试' },
]
const DEFAULT_USER_MESSAGE = '图片生成失败，请点击重试'

/** The message is for developers. */
class StageError extends Error {
  constructor(
    public ticketGenerationStage: string,
    message: string,
  ) {
    super(message)
  }
}

/** Resolves with the picture as a data URL, or rejects with a `StageError`. */
export async function generateImage(ticket?: HTMLElement | null): Promise<string> {
  if (!ticket) throw new StageError('ticket-element', 'ticket element not found')
  return runStage(TOTAL_STAGE, TIMEOUTS_MS.total, () => drawTicket(ticket))
}

/** Returns what the user reads after `generateImage` has failed. */
export function describeTicketError(error: unknown): string {
  const failedStage = error instanceof StageError ? error.ticketGenerationStage : ''
  const userMessage = USER_MESSAGES.find(({ stagePrefix }) => failedStage.startsWith(stagePrefix))
  return userMessage?.message ?? DEFAULT_USER_MESSAGE
}

async function drawTicket(ticket: HTMLElement): Promise<string> {
  const images = [...ticket.querySelectorAll('img')]
  await Promise.all(images.map(prepareImage))
  // If the fonts can't be loaded, the ticket is drawn with other ones.
  await undefinedOnError(runStage('font-ready', TIMEOUTS_MS.fonts, async () => document.fonts?.ready))

  const drawAtScale = (scale: number) =>
    runStage(`canvas-scale-${scale}`, TIMEOUTS_MS.drawing, () => elementToPng(ticket, scale))
  const scale = clamp(devicePixelRatio || 1, 1, 2)
  if (scale === 1) return drawAtScale(1)
  // A smaller picture needs less memory, so it may work after the larger one has failed.
  return drawAtScale(scale).catch(() => drawAtScale(1))
}

/** Waits until an image in the ticket can be drawn. */
async function prepareImage(image: HTMLImageElement) {
  await waitForImage(image) // Has a timeout of its own.
  await runStage(`${getImageStagePrefix(image)}-decode`, TIMEOUTS_MS.decode, async () => image.decode?.())
}

/**
 * Runs a stage of the drawing. Rejects with a `StageError` if it fails or takes too long. The error names the innermost
 * stage that has failed.
 */
async function runStage<T>(stage: string, timeoutMs: number, run: () => Promise<T>): Promise<T> {
  try {
    return await withTimeout(run(), timeoutMs, new StageError(stage, `${stage} timeout`))
  } catch (error) {
    if (error instanceof StageError) throw error
    // Both `waitForImage` and `elementToPng` load images.
    if (error instanceof ImageLoadError) {
      throw new StageError(`${getImageStagePrefix(error.image)}-load`, 'ticket image failed to load')
    }
    throw new StageError(stage, error instanceof Error ? error.message : String(error))
  }
}

function getImageStagePrefix({ className }: HTMLImageElement): string {
  const imageClass = IMAGE_CLASSES.find((name) => className.includes(name)) ?? 'ticket'
  return `${imageClass}-image`
}
