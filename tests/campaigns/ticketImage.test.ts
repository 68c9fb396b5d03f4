import { beforeEach, expect, test, vi } from 'vitest'
import { generateImage, describeTicketError } from '@/pages/home/releaseEvent/ticketImage'
import { elementToPng } from '@/services/pictures'

vi.mock('@/services/pictures', async (actual) => ({ ...(await actual<object>()), elementToPng: vi.fn() }))
const draw = vi.mocked(elementToPng)
const never = () => new Promise<string>(() => {})

beforeEach(() => {
  vi.useFakeTimers()
  draw.mockReset()
  return () => vi.useRealTimers()
})

async function outcome(ratio: number, face = document.createElement('div')) {
  vi.stubGlobal('devicePixelRatio', ratio)
  const job = generateImage(face).catch((error) => `${error.ticketGenerationStage} ${describeTicketError(error)}`)
  await vi.advanceTimersByTimeAsync(40_000)
  return [await job, draw.mock.calls.map(([, scale]) => scale)]
}

test('a drawing that hangs is made again, smaller', async () => {
  draw.mockImplementationOnce(never).mockResolvedValueOnce('png')
  expect(await outcome(3)).toEqual(['png', [2, 1]])
})

test('the whole job has its limit', async () => {
  draw.mockImplementation(never)
  expect(await outcome(2)).toEqual(['generation-total 生成入场券超时，请点击重试', [2, 1]])
})

test('at the smallest scale there is no second try', async () => {
  draw.mockRejectedValue(new Error('out of memory'))
  expect(await outcome(0.75)).toEqual(['canvas-scale-1 图片生成失败，请点击重试', [1]])
})

test('a portrait that never comes is named', async () => {
  const face = document.createElement('div')
  face.append(Object.assign(document.createElement('img'), { className: 'avatar' }))
  expect(await outcome(2, face)).toEqual(['avatar-image-load 头像加载失败，请重新选择头像后再试', []])
})
