/** The buy button on the page of a ticket, which counts down to the start of the sale. */

import { describe, expect, test } from 'vitest'
import {
  BUY_MESSAGE,
  TRAIN_TYPE,
  type TrainingTicketDetail,
  type TrainingTicketUserStatus,
} from '@/apis/records/training'
import { getBuyButton, getCountdownEnd } from '@/features/training/detail/buyButton'

const FOR_SALE: TrainingTicketUserStatus = { buyMessage: BUY_MESSAGE.BUY }
const BOUGHT: TrainingTicketUserStatus = { buyMessage: BUY_MESSAGE.BOUGHT }
/**
 * An upgrade needs both the permission and an item to upgrade to. The tests below take one of
 * these conditions away, or change the message, to see which rule wins.
 */
const UPGRADEABLE = { ...BOUGHT, ticketNo: 'A1', canUpgrade: true, upgradeableItems: [{ id: 1 }] }

describe('the buy button', () => {
  test('the button lets the user buy the ticket', () => {
    expect(getBuyButton(FOR_SALE)).toEqual({ text: '立即购买', action: 'buy' })
  })

  test('the button lets the user add a companion', () => {
    expect(getBuyButton({ buyMessage: BUY_MESSAGE.ADD_COMPANION })).toEqual({
      text: '添加同行人',
      action: 'addCompanion',
    })
  })

  test('the button offers an upgrade, and names the current ticket', () => {
    expect(getBuyButton(UPGRADEABLE)).toEqual({
      text: '升级更高门票',
      note: '（当前票号：A1）',
      action: 'upgrade',
    })
  })

  test('the button is disabled if the ticket is bought and there is nothing to upgrade to', () => {
    // `canUpgrade` is still true here, so the empty list alone turns the offer into a disabled
    // button. The ticket number moves into the text, and the parentheses disappear if there is
    // none, as for `BOUGHT`.
    expect(getBuyButton({ ...UPGRADEABLE, upgradeableItems: [] })).toEqual({ text: '已购买 (A1)', isDisabled: true })
    expect(getBuyButton(BOUGHT)).toEqual({ text: '已购买', isDisabled: true })
  })

  // The message about the sale is stronger than the upgrade: the status still has an item and the
  // permission, but neither the action nor the ticket number is shown.
  test('the button is disabled if the ticket is sold out, even for users who could upgrade', () => {
    const status = { ...UPGRADEABLE, buyMessage: BUY_MESSAGE.SOLD_OUT }
    expect(getBuyButton(status)).toEqual({ text: '已售罄', isDisabled: true })
  })

  // Without an action, the button only informs the user. It isn't disabled, because that would make it gray.
  test('the button shows a message that the app does not know, without an action', () => {
    expect(getBuyButton({ buyMessage: '审核中' })).toEqual({ text: '审核中' })
  })

  // Only the largest unit that fits is shown, rounded down. 2 days and 3 hours are 183,600
  // seconds, or 2.125 days, which gives 2天. 86,399 seconds are just short of a day, which gives
  // 23时.
  test.each([
    { secondsToSale: 2 * 86_400 + 3 * 3600, text: '购买倒计时：2天' },
    { secondsToSale: 86_399, text: '购买倒计时：23时' },
    { secondsToSale: 3599, text: '购买倒计时：59分' },
    { secondsToSale: 1, text: '购买倒计时：1秒' },
  ])('the button shows "$text" $secondsToSale seconds before the sale', ({ secondsToSale, text }) => {
    // The status would allow a purchase, but while time remains, the countdown replaces both the
    // text and the action.
    expect(getBuyButton(FOR_SALE, secondsToSale)).toEqual({ text })
  })
})

describe('the countdown on the buy button', () => {
  const now = Date.UTC(2026, 0)
  const saleStartsAt = now + 1000
  // Rows without a `status` pass `undefined`, for which the default applies. They are thus about
  // users who could buy the ticket.
  const getEnd = (ticket: TrainingTicketDetail, status = FOR_SALE) => getCountdownEnd(ticket, status, now)

  // The three values mean the same moment, one second after `now`. The result has to be in
  // milliseconds whatever the format.
  test.each([
    { format: 'milliseconds', applyTime: saleStartsAt },
    { format: 'seconds', applyTime: saleStartsAt / 1000 },
    { format: 'seconds as a string', applyTime: String(saleStartsAt / 1000) },
  ])('the countdown ends at the start of the sale, which the server sends in $format', ({ applyTime }) => {
    expect(getEnd({ applyTime })).toBe(saleStartsAt)
  })

  // The first row is the boundary: a sale that starts exactly now has begun. The last three have a
  // start in the future, so that only the given reason can prevent the countdown.
  test.each([
    { reason: 'the sale has begun', ticket: { applyTime: now } },
    { reason: 'the time is missing', ticket: {} },
    { reason: 'the user has a ticket', ticket: { applyTime: saleStartsAt }, status: BOUGHT },
    {
      reason: 'the tickets are sold out',
      ticket: { applyTime: saleStartsAt },
      status: { buyMessage: BUY_MESSAGE.SOLD_OUT },
    },
    {
      reason: 'the user has to choose a price option',
      ticket: { trainType: TRAIN_TYPE.CAMP, applyTime: saleStartsAt, ticketList: [{ id: 1 }] },
    },
  ])('there is no countdown if $reason', ({ ticket, status }) => {
    expect(getEnd(ticket, status)).toBeUndefined()
  })
})
