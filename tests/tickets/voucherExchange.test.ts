/*
 * Runs `useVoucherExchange` in a page with a mocked API, and plays through two exchanges with
 * different identity numbers. The first leaves its outcome unknown. The second is rejected, upon
 * which the app looks up the existing ticket and shows whose it is.
 */
import { expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { INTRO_STATUS } from '@/apis/records/classSignUp'
import { ACTIVITY_TYPE } from '@/apis/records/tickets'
import * as api from '@/apis/tickets'
import { ExchangeRejection, useVoucherExchange } from '@/features/tickets/useVoucherExchange'
import { getCurrentPath } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/tickets')
const { actualCombatClassOfflineActivityIntroducePage: loadIntro, confirmOfflineSignIn: loadTicketHolder } =
  vi.mocked(api)

/**
 * The dialog masks the middle of a number, so these two have to differ in their last four digits,
 * 0228 and 0220.
 */
const WRONG_IDENTITY = '330106198404180228'
const CORRECTED_IDENTITY = '330106198304180220'

test('a user who corrects their details after a lost response learns that the ticket has the old ones', async () => {
  const responseLost = new RequestError('', 'responseLost')
  /** The server rejects the second exchange, because the first one has used up the voucher. */
  const showReason = vi.fn()
  const send = vi.fn().mockRejectedValueOnce(responseLost).mockRejectedValue(new ExchangeRejection(showReason))
  // The status can't be read after the first exchange either. Otherwise the app would know about
  // the ticket before the second one.
  loadIntro.mockRejectedValueOnce(responseLost).mockResolvedValue({ type: INTRO_STATUS.SIGNED_UP })
  loadTicketHolder.mockResolvedValue({ name: '山青', idNumber: WRONG_IDENTITY })
  const exchangeVoucher = await runInPage(() =>
    useVoucherExchange<string>({ activityId: 501, activityType: ACTIVITY_TYPE.OFFLINE, send }),
  )

  await exchangeVoucher(WRONG_IDENTITY)
  // Not awaited yet, because it waits for the dialog that is closed below.
  const secondExchange = exchangeVoucher(CORRECTED_IDENTITY)
  await vi.waitFor(() => expect(feedback.dialogs[0]?.text).toContain('报名人：山青，身份证号：330106********0228'))
  feedback.dialogs[0].close({ confirmed: true, value: '' })
  await secondExchange

  await vi.waitFor(() => expect(getCurrentPath()).toBe('pages/profile/ticketsManage/TicketsManage'))
  expect(send).toHaveBeenCalledTimes(2)
  expect(showReason).not.toHaveBeenCalled()
})
