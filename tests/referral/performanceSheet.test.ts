/** Which requests a performance sheet sends for the figures and the buyers of a period, and when it shows them. */

import { describe, expect, test } from 'vitest'
import { PERIOD_STATUS } from '@/apis/records/performanceSheets'
import { TRAINING_SHEET } from '@/pages/profile/achievementSheet/sheetKinds'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { ENDPOINT, openLoadedClassSheet, openSheet } from './openSheet'

/**
 * Requests stay open until a test answers them with `respond` or lets them fail with
 * `loseResponse`. Both resolve to the fields of the request, so a test can also check what was
 * sent.
 */
const { respond, loseResponse, getPendingEndpoints } = holdRequests()

describe('after the user has selected another period', () => {
  test('nothing of the previous period is shown, even if the new period cannot be loaded', async () => {
    const { periodId, sales, confirmation } = await openLoadedClassSheet(respond)
    // Makes sure that period 1 was really on the sheet. Otherwise the checks for empty values
    // below would prove nothing.
    expect(confirmation.statusRequest.data.value?.status).toBe(PERIOD_STATUS.OPEN)
    expect(sales.buyers.rows.value).toHaveLength(1)

    periodId.value = 2
    // The fields arrive as text, so the number 2 in `periodId` is compared as '2'.
    expect(await loseResponse(ENDPOINT.COMPANY_FIGURES)).toMatchObject({ id: '2' })
    await loseResponse(ENDPOINT.COMPANY_BUYERS)
    expect(sales.figuresRequest.data.value).toBeUndefined()
    expect(confirmation.statusRequest.data.value).toBeUndefined()
    expect(sales.buyers.rows.value).toEqual([])
    // The status would be requested next on the sheet of a class. Nothing is pending, so the lost
    // figures and buyers have not led to a request for it.
    expect(getPendingEndpoints()).toEqual([])
  })

  test('late responses about the previous period are ignored', async () => {
    const { periodId, selection, sales } = await openLoadedClassSheet(respond)
    // The promise is not awaited, because its requests stay open until the test answers them
    // below.
    void selection.search() // Requests the figures and the buyers of period 1 again.
    // The repeated requests have to leave with the id 1 before the period changes.
    await advanceTime()
    periodId.value = 2

    // Two requests for figures are open now. The id '1' shows that this answers the older one,
    // while the one for period 2 keeps waiting.
    expect(await respond(ENDPOINT.COMPANY_FIGURES, { countPerformance: 1 })).toMatchObject({ id: '1' })
    expect(await respond(ENDPOINT.COMPANY_BUYERS, [{ buyerName: '第一期的' }])).toMatchObject({ id: '1' })
    expect(sales.figuresRequest.data.value).toBeUndefined()
    expect(sales.buyers.rows.value).toEqual([])
    expect(getPendingEndpoints(), 'the requests for period 2').toEqual([
      ENDPOINT.COMPANY_FIGURES,
      ENDPOINT.COMPANY_BUYERS,
    ])
  })
})

describe('the sheet of a training', () => {
  test('the sheet of a training loads the status of the period first, and nothing else if that fails', async () => {
    // For a company, the status comes first here, whereas `openLoadedClassSheet` answers it last.
    // The figures depend on it, because it decides the value of `queryConfirmRefund`.
    await openSheet(respond, TRAINING_SHEET, 'company')
    await loseResponse(ENDPOINT.STATUS)
    expect(getPendingEndpoints()).toEqual([])
  })

  // The field `queryConfirmRefund` says whether the figures include refunds that no company has confirmed yet.
  test('the sheet of a training contains no unconfirmed refunds if the period is confirmed', async () => {
    const { confirmation } = await openSheet(respond, TRAINING_SHEET, 'company')
    await respond(ENDPOINT.STATUS, { status: PERIOD_STATUS.CONFIRMED })
    const figureFields = await respond(ENDPOINT.COMPANY_FIGURES, { countPerformance: 1 })
    expect(figureFields).toMatchObject({ queryConfirmRefund: 'false' })
    expect(await respond(ENDPOINT.COMPANY_BUYERS)).toMatchObject({ queryConfirmRefund: 'false' })
    expect(confirmation.statusRequest.data.value?.status).toBe(PERIOD_STATUS.CONFIRMED)
    expect(getPendingEndpoints()).toEqual([])
  })

  test('the sheet of a training can be searched for buyers, and still shows the figures of all buyers', async () => {
    const { selection } = await openSheet(respond, TRAINING_SHEET, 'company')
    await loseResponse(ENDPOINT.STATUS) // So nothing else is loaded before the search.
    // Changing the text alone sends nothing. The search then starts again with the status, which
    // failed before, and goes on to the figures and the buyers.
    selection.searchText.value = '138'
    void selection.search()
    await respond(ENDPOINT.STATUS, { status: PERIOD_STATUS.CONFIRMED })
    // Only the request for the buyers carries the search text. The figures are requested without
    // it and so remain those of the whole period.
    expect(await respond(ENDPOINT.COMPANY_FIGURES, { countPerformance: 1 })).not.toHaveProperty('searchField')
    expect(await respond(ENDPOINT.COMPANY_BUYERS)).toMatchObject({ searchField: '138' })
  })

  test('for an assistant, the sheet of a training is loaded without the status, and includes unconfirmed refunds', async () => {
    await openSheet(respond, TRAINING_SHEET, 'sale') // The view of an assistant.
    const figureFields = await respond(ENDPOINT.ASSISTANT_FIGURES, { personQuantity: 1 })
    expect(figureFields).toMatchObject({ queryConfirmRefund: 'true' })
    // The two requests of an assistant differ: the one for the figures says 'true', and the one
    // for the buyers leaves the field out.
    expect(await respond(ENDPOINT.ASSISTANT_BUYERS, [])).not.toHaveProperty('queryConfirmRefund')
    expect(getPendingEndpoints()).toEqual([])
  })
})
