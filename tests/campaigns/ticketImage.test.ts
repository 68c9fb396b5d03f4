import { beforeEach, expect, test, vi } from 'vitest'
import { describeTicketError, generateImage } from '@/pages/home/releaseEvent/ticketImage'
import { elementToPng } from '@/services/pictures'
import { advanceTime } from '../support/clock'

/**
 * The entry ticket for a release event is drawn as a picture. Some phones fail with large pictures, or never finish.
 */

vi.mock('@/services/pictures', async (importActual) => ({
  ...(await importActual<object>()),
  elementToPng: vi.fn(),
}))
const drawElement = vi.mocked(elementToPng)
const neverFinish = () => new Promise<string>(() => {})

beforeEach(() => {
  vi.useFakeTimers()
  drawElement.mockReset()
  return () => vi.useRealTimers()
})

/** Returns the picture or the error, and the scale of each attempt. */
async function drawTicket(devicePixelRatio: number, ticket = document.createElement('div')) {
  vi.stubGlobal('devicePixelRatio', devicePixelRatio)
  const result = generateImage(ticket).catch((error) => ({
    failedStage: error.ticketGenerationStage,
    message: describeTicketError(error),
  }))
  await advanceTime(40_000)
  return { result: await result, scales: drawElement.mock.calls.map(([, scale]) => scale) }
}

test('if a drawing does not finish, the ticket is drawn again with a smaller scale', async () => {
  drawElement.mockImplementationOnce(neverFinish).mockResolvedValueOnce('png')
  expect(await drawTicket(3)).toEqual({ result: 'png', scales: [2, 1] })
})

test('if the smaller drawing does not finish either, there is an error', async () => {
  drawElement.mockImplementation(neverFinish)
  expect(await drawTicket(2)).toEqual({
    result: { failedStage: 'generation-total', message: '生成入场券超时，请点击重试' },
    scales: [2, 1],
  })
})

test('there is no second attempt with the smallest scale', async () => {
  drawElement.mockRejectedValue(new Error('out of memory'))
  expect(await drawTicket(0.75)).toEqual({
    result: { failedStage: 'canvas-scale-1', message: '图片生成失败，请点击重试' },
    scales: [1],
  })
})

test('the user learns that the avatar can not be loaded', async () => {
  const avatar = Object.assign(document.createElement('img'), { className: 'avatar' })
  const ticket = document.createElement('div')
  ticket.append(avatar)
  expect(await drawTicket(2, ticket)).toEqual({
    result: { failedStage: 'avatar-image-load', message: '头像加载失败，请重新选择头像后再试' },
    scales: [],
  })
})
