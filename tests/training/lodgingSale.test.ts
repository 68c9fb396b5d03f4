/**
 * The sale of lodging and meals to users who have a ticket. The API calls them `accMeal`, for accommodation and meals.
 */

import { describe, expect, test } from 'vitest'
import { BUY_MESSAGE, TRAIN_TYPE, type TrainingTicketUserStatus } from '@/apis/records/training'
import { isLodgingSoldInShop, needsLodgingReminder } from '@/features/training/lodging/lodgingSale'
import { useLodgingForm } from '@/features/training/lodging/useLodgingForm'
import { useProject } from '@/features/training/useProject'
import { openPageWith, resetAppBeforeEach } from '../payment/composables'
import { server } from '../payment/fakeServer'

describe('the reminder to order lodging', () => {
  const CAMP = { trainType: TRAIN_TYPE.CAMP, supportAccMeal: 1 }
  /** `hasAccMealConfig` means that the lodging can be ordered. */
  const BOUGHT: TrainingTicketUserStatus = { buyMessage: BUY_MESSAGE.BOUGHT, hasAccMealConfig: true }

  // `BOUGHT` leaves out `hasAccMealOrder`, and a missing flag counts as no order.
  test('the reminder is shown to buyers who have not ordered any', () => {
    expect(needsLodgingReminder(CAMP, BOUGHT)).toBe(true)
  })

  test('the reminder is shown while a part of the lodging is unpaid', () => {
    // Both flags are set, and the pending order outweighs the existing one. In the table below,
    // `hasAccMealOrder` alone hides the reminder.
    const status = { ...BOUGHT, hasAccMealOrder: true, hasPendingAccMealOrder: true }
    expect(needsLodgingReminder(CAMP, status)).toBe(true)
  })

  // Each row changes one thing about the case that shows the reminder, so each of these conditions
  // is enough to hide it.
  test.each([
    { reason: 'the lodging is paid', ticket: CAMP, status: { ...BOUGHT, hasAccMealOrder: true } },
    { reason: 'the user has no ticket', ticket: CAMP, status: { ...BOUGHT, buyMessage: BUY_MESSAGE.BUY } },
    { reason: 'lodging cannot be ordered yet', ticket: CAMP, status: { ...BOUGHT, hasAccMealConfig: false } },
    { reason: 'there is no lodging', ticket: { ...CAMP, supportAccMeal: 0 }, status: BOUGHT },
  ])('the reminder is hidden if $reason', ({ ticket, status }) => {
    expect(needsLodgingReminder(ticket, status)).toBe(false)
  })
})

describe('the shop', () => {
  /** The last camp that was announced before the app had a form for lodging. */
  const LAST_ID_WITH_SHOP = 73

  test('the shop sells the lodging of the first camps', () => {
    expect(isLodgingSoldInShop({ trainType: TRAIN_TYPE.OTHER_CAMP }, LAST_ID_WITH_SHOP)).toBe(true)
  })

  // Both the id and the type have to fit. Id 74 fails with the type that passes for 73, and id 73
  // fails with the type of an AI course.
  test('the shop does not sell the lodging of later camps or of other trainings', () => {
    expect(isLodgingSoldInShop({ trainType: TRAIN_TYPE.OTHER_CAMP }, LAST_ID_WITH_SHOP + 1)).toBe(false)
    expect(isLodgingSoldInShop({ trainType: TRAIN_TYPE.AI }, LAST_ID_WITH_SHOP)).toBe(false)
  })
})

describe('the form for lodging', () => {
  resetAppBeforeEach()

  test('the form does not open if the server sends neither a price for the lodging nor meals', async () => {
    // The price is null and the list of meals is empty, so there is nothing to order.
    server.responses = {
      getTrainingTicketDetail: { trainType: TRAIN_TYPE.CAMP },
      getTrainAccMealConfig: { accommodationAmount: null, mealConfigList: [] },
    }
    // The composables are wrapped in a function, so that `openPageWith` decides when they run.
    const openForm = () => useLodgingForm(useProject('deveruvo', 'lodging')) // All trainings except the AI courses.
    const form = await openPageWith(openForm, { ticketId: 8 })
    // The refusal is a state of the form's request that the page can show. It is not thrown, so
    // opening the page above succeeds.
    expect(form.request.errorMessage.value).toBe('住宿餐费暂未开放')
  })
})
