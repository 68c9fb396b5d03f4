/** Tests the list of a plan's members. */

import { expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import * as api from '@/apis/plans'
import { useRoster } from '@/pages/home/participant/useRoster'
import { feedback } from '@/platform/feedback'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/plans')
const { deletePlan, getPlanDate } = vi.mocked(api)

const MEMBER = { userId: 2 }

test('a removal with a lost response does not count as successful if the server sends no list of members', async () => {
  getPlanDate.mockResolvedValue({ planDateList: [MEMBER] })
  const { confirmAndRemoveMember } = await runInPage(() => useRoster('1'))
  deletePlan.mockRejectedValue(new RequestError('', 'responseLost'))
  // Replaces the earlier answer, so the roster loads with a member, but the look at the list after
  // the lost deletion finds nothing that could prove the removal.
  getPlanDate.mockResolvedValue(null!)

  // Not awaited yet, because the removal waits for the dialog, which the test itself has to close
  // first.
  const removal = confirmAndRemoveMember(MEMBER)
  await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
  feedback.dialogs[0].close({ confirmed: true, value: '' })
  await removal
  expect(feedback.toast?.text).toBe('网络异常，暂时不知道是否删除成功，请稍后再试')
})
