import { expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import * as api from '@/apis/practice'
import { ACTIVITY_TYPE, INTRO_STATUS } from '@/apis/records/tickets'
import { useVoucherExchange } from '@/features/tickets/useVoucherExchange'
import { getCurrentRoute } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/practice')
const { actualCombatClassOfflineActivityIntroducePage: introduce, confirmOfflineSignIn } = vi.mocked(api)

test('whoever corrects a sign-up that had arrived learns in whose name it stands', async () => {
  const lost = new RequestError('', 'responseLost')
  const closed = vi.fn()
  const send = vi.fn().mockRejectedValueOnce(lost).mockResolvedValue(closed)
  introduce.mockRejectedValueOnce(lost).mockResolvedValue({ type: INTRO_STATUS.SIGNED_UP })
  confirmOfflineSignIn.mockResolvedValue({ name: '山青', idNumber: '330106198404180228' })
  const exchange = await runInPage(() =>
    useVoucherExchange<string>({ activityId: 501, activityType: ACTIVITY_TYPE.OFFLINE, send }),
  )
  await exchange('330106198404180228')
  const second = exchange('330106198304180220')
  await vi.waitFor(() => expect(feedback.dialogs[0]?.text).toContain('报名人：山青，身份证号：330106********0228'))
  feedback.dialogs[0].close({ confirmed: true, value: '' })
  await second
  await vi.waitFor(() => expect(getCurrentRoute()).toBe('pages/profile/ticketsManage/TicketsManage'))
  expect([send.mock.calls.length, closed.mock.calls.length]).toEqual([2, 0])
})
