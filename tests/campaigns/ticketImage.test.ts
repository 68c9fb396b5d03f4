/**
 * The entry ticket for a release event is drawn as a picture. Some phones fail with large pictures, or never finish.
 */

import { beforeEach, expect, test, vi } from 'vitest'
import { describeTicketError, generateImage } from '@/pages/home/releaseEvent/ticketImage'
import { elementToPng } from '@/services/pictures'
import { advanceTime } from '../support/clock'

vi.mock('@/services/pictures', async (importActual) => ({
  ...(await importActual<object>()),
  elementToPng: vi.fn(),
}))
const elementToPngMock = vi.mocked(elementToPng)

/** The app gives up after 30 seconds, including all attempts. */
const LONGER_THAN_ALL_ATTEMPTS_MS = 40_000
const neverFinish = () => new Promise<string>(() => {})

beforeEach(() => {
  vi.useFakeTimers()
  elementToPngMock.mockReset()
  return () => {
    vi.useRealTimers()
    vi.unstubAllGlobals()
  }
})

/**
 * Returns the scale of each attempt, and the picture. If there is none, returns the stage at which the app has given
 * up, and the message for the user.
 */
async function drawTicket(devicePixelRatio: number, ticket = document.createElement('div')) {
  vi.stubGlobal('devicePixelRatio', devicePixelRatio)
  const result = generateImage(ticket).then(
    (picture) => ({ picture }),
    (error) => ({ failedStage: error.ticketGenerationStage, message: describeTicketError(error) }),
  )
  await advanceTime(LONGER_THAN_ALL_ATTEMPTS_MS)
  return { ...(await result), scales: elementToPngMock.mock.calls.map(([, scale]) => scale) }
}

test('if a drawing does not finish, the ticket is drawn again with a smaller scale', async () => {
  elementToPngMock.mockImplementationOnce(neverFinish).mockResolvedValueOnce('png')
  // The app never uses a scale above 2.
  expect(await drawTicket(3)).toEqual({ picture: 'png', scales: [2, 1] })
})

test('if the smaller drawing does not finish either, there is an error', async () => {
  elementToPngMock.mockImplementation(neverFinish)
  expect(await drawTicket(2)).toEqual({
    failedStage: 'generation-total', // The time for all attempts together is over.
    message: '生成入场券超时，请点击重试',
    scales: [2, 1],
  })
})

test('if drawing fails at the smallest scale, there is no second attempt', async () => {
  elementToPngMock.mockRejectedValue(new Error('out of memory'))
  // The app never uses a scale below 1.
  expect(await drawTicket(0.75)).toEqual({
    failedStage: 'canvas-scale-1',
    message: '图片生成失败，请点击重试',
    scales: [1],
  })
})

test('the user learns that the avatar cannot be loaded', async () => {
  // An image without an address never loads.
  const avatar = document.createElement('img')
  avatar.className = 'avatar'
  const ticket = document.createElement('div')
  ticket.append(avatar)
  expect(await drawTicket(2, ticket)).toEqual({
    failedStage: 'avatar-image-load',
    message: '头像加载失败，请重新选择头像后再试',
    scales: [],
  })
})
