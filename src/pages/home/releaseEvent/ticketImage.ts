/**
 * Draws the ticket as a PNG picture. If that fails, the error names the stage, and has a message for the user, such as
 * that the avatar couldn't be loaded.
 */

import { elementToPng, waitForImage, ImageLoadError } from '@/services/pictures'
import { clamp } from '@/utils/numbers'
import { undefinedOnError, withTimeout } from '@/utils/wait'

/** The total also limits the second drawing, which follows if the first one has failed. */
const TIMEOUTS_MS = { decode: 8000, fonts: 5000, drawing: 18_000, total: 30_000 }

const DEFAULT_MESSAGE = '图片生成失败，请点击重试'

/**
 * The images in the ticket. Each is recognized by a part of its class name. The names of its stages begin with
 * `stagePrefix`.
 */
const IMAGE_KINDS = [
  { className: 'avatar', stagePrefix: 'avatar-image', userMessage: '头像加载失败，请重新选择头像后再试' },
  {
    className: 'assistant-qr',
    stagePrefix: 'assistant-qr-image',
    userMessage: '助教二维码加载失败，请联系助教重新配置',
  },
  { className: 'ticket-template', stagePrefix: 'ticket-template-image', userMessage: '票面模板加载失败，请稍后重试' },
]
const OTHER_IMAGE_KIND = { stagePrefix: 'ticket-image', userMessage: DEFAULT_MESSAGE }

const getImageKind = (image: HTMLImageElement) =>
  IMAGE_KINDS.find(({ className }) => image.className.includes(className)) ?? OTHER_IMAGE_KIND

/** `message` is for developers, and `userMessage` for the user. */
class StageError extends Error {
  constructor(
    public ticketGenerationStage: string,
    message: string,
    public userMessage = DEFAULT_MESSAGE,
  ) {
    super(message)
  }
}

/** Returns the picture as a data URL, or rejects with an error for `describeTicketError`. */
export async function generateImage(ticket?: HTMLElement | null): Promise<string> {
  if (!ticket) throw new StageError('ticket-element', 'ticket element not found')
  const timeoutError = new StageError('generation-total', 'generation-total timeout', '生成入场券超时，请点击重试')
  return withTimeout(drawTicket(ticket), TIMEOUTS_MS.total, timeoutError)
}

/** Returns what the user reads after `generateImage` has failed. */
export const describeTicketError = (error: unknown): string =>
  error instanceof StageError ? error.userMessage : DEFAULT_MESSAGE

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
  const { stagePrefix, userMessage } = getImageKind(image)
  try {
    await waitForImage(image) // Has a timeout of its own.
  } catch (error) {
    throw toStageError(error, `${stagePrefix}-load`, userMessage)
  }
  await runStage(`${stagePrefix}-decode`, TIMEOUTS_MS.decode, async () => image.decode?.(), userMessage)
}

/** Rejects with a `StageError` if `run` fails or takes too long. */
async function runStage<T>(stage: string, timeoutMs: number, run: () => Promise<T>, userMessage?: string): Promise<T> {
  try {
    return await withTimeout(run(), timeoutMs, new Error(`${stage} timeout`))
  } catch (error) {
    throw toStageError(error, stage, userMessage)
  }
}

function toStageError(error: unknown, stage: string, userMessage?: string): StageError {
  // Not only `prepareImage` loads images: `elementToPng` may load them again.
  if (error instanceof ImageLoadError) {
    const imageKind = getImageKind(error.image)
    return new StageError(`${imageKind.stagePrefix}-load`, 'ticket image failed to load', imageKind.userMessage)
  }
  return new StageError(stage, error instanceof Error ? error.message : String(error), userMessage)
}
