import { expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { RequestError } from '@/apis/http'
import * as event from '@/apis/releaseEvent'
import { useReleaseEvent } from '@/pages/home/releaseEvent/useReleaseEvent'
import { feedback } from '@/platform/feedback'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/releaseEvent')
const api = vi.mocked(event)

test('no second ticket is asked for when only the reload behind the first one failed', async () => {
  const profile = { displayName: '林小鹿', avatarUrl: '/me.png' }
  const picture = { generate: vi.fn(), generating: ref(false) } as unknown as Parameters<typeof useReleaseEvent>[0]
  api.getReleaseEventEntry.mockResolvedValue({ questions: [] })
  const query = { activityId: '41', shareCode: 'spring' }
  const { profile: form, makeTicket, stage } = await runInPage(() => useReleaseEvent(picture), { query })
  form.value = profile

  api.issueReleaseEventTicket.mockImplementation(async () => {
    api.getReleaseEventEntry.mockRejectedValueOnce(new RequestError('网络异常', 'responseLost'))
    api.getReleaseEventEntry.mockResolvedValue({ questions: [], ...profile, ticketNo: 7 })
  })
  await makeTicket()
  expect(feedback.toast?.text).toBe('入场券资料已保存，但入场券加载失败，请重试')
  await makeTicket()
  expect([api.issueReleaseEventTicket, api.remakeReleaseEventTicket].map(({ mock }) => mock.calls.length)).toEqual([
    1, 0,
  ])
  expect(stage.value).toBe(2)
})
