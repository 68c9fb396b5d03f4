import { effectScope } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { usePagedList, useRequest } from '@/composables'
import { feedback } from '@/platform/feedback'

beforeEach(() => {
  feedback.toast = undefined
})

const inScope = <T>(make: () => T) => effectScope().run(make)!

test.each<[what: string, answer: () => Promise<null | undefined>, words: string, code?: number]>([
  ['null', async () => null, '加载失败，请稍后再试'],
  ['no data', async () => undefined, '加载失败，请稍后再试'],
  ['a refusal', () => Promise.reject(new RequestError('已下架', 'rejected', { code: 7 })), '已下架', 7],
  ['no network', () => Promise.reject(new RequestError('网络异常')), '网络异常'],
])('%s fails a record and a list alike, until a retry brings them', async (_, answer, words, code) => {
  const load = vi.fn<() => Promise<number[] | null | undefined>>(answer)
  const record = inScope(() => useRequest(load, { immediate: false }))
  const list = inScope(() => usePagedList({ load, key: (row) => row, immediate: false }))
  const reload = async () => {
    await Promise.all([record.reload(), list.reload()])
    return [record, list].map(({ errorMessage, error }) => [errorMessage.value, error.value?.code])
  }
  expect(await reload()).toEqual(Array(2).fill([words, code]))
  expect([record.isLoading.value, list.isEmpty.value]).toEqual([false, false])

  load.mockResolvedValue([1])
  expect(await reload()).toEqual(Array(2).fill(['', undefined]))

  load.mockImplementation(answer)
  await reload()
  expect([record.data.value, list.rows.value, record.errorMessage.value]).toEqual([[1], [1], ''])
  expect(record.error.value).toBeInstanceOf(RequestError)
})

test('a refusal without words is told once it stands behind a record, where the page can’t show it', async () => {
  const load = vi.fn<() => Promise<number>>(() => Promise.reject(new RequestError('', 'rejected', { code: 7 })))
  const record = inScope(() => useRequest(load, { immediate: false }))
  await record.reload()
  expect([record.errorMessage.value, feedback.toast]).toEqual(['暂时无法完成，请重试', undefined])

  load.mockResolvedValueOnce(1)
  await record.reload()
  await record.reload()
  expect([record.data.value, feedback.toast?.text]).toEqual([1, '暂时无法完成，请重试'])
})
