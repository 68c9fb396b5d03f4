/** When a company can confirm the figures of a period on its performance sheet. */

import { describe, expect, test } from 'vitest'
import { h } from 'vue'
import { CONFIRMATION_TYPE, PERIOD_STATUS } from '@/apis/records/performanceSheets'
import PeriodConfirmation from '@/pages/profile/achievementSheet/PeriodConfirmation.vue'
import { CLASS_SHEET, TRAINING_SHEET } from '@/pages/profile/achievementSheet/sheetKinds'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { getButton, renderOnPage } from '../support/renderOnPage'
import { ENDPOINT, openLoadedClassSheet, openSheet } from './openSheet'

const { respond, getPendingEndpoints } = holdRequests()

/** Finds the label of a radio button. Its text begins with the character of an icon. */
const getLabel = (text: string) =>
  [...document.querySelectorAll('label')].find(({ textContent }) => textContent.endsWith(text))!

/** Before a company confirms a period, the figures are loaded again, because they may have changed. */
describe('while the figures are checked before a confirmation', () => {
  test('another period that the user selects during the check never shows the figures of the first one', async () => {
    const { periodId, sales } = await openLoadedClassSheet(respond)
    // Keeps the promise instead of awaiting it, because the figures it waits for are only sent
    // further below.
    const update = sales.replaceOutdatedFigures()
    await advanceTime()
    periodId.value = 2
    // This answers the check of period 1. The loaded figure was 1 and the new one is 5, so the
    // check reports a change.
    await respond(ENDPOINT.COMPANY_FIGURES, { countPerformance: 5 })
    expect(await update, 'the figures have changed').toBe(true)
    // The 5 belongs to period 1. Storing it now would show it under period 2, so the data has to
    // stay empty.
    expect(sales.figuresRequest.data.value).toBeUndefined()
  })

  test('nothing is confirmed if the user cancels during the check', async () => {
    const sheet = await openLoadedClassSheet(respond)
    // The component gets the sheet that is already loaded, so its clicks send requests through the
    // same held queue.
    await renderOnPage(() => h(PeriodConfirmation, { sheet }))
    getButton('确认').click()
    // Each click needs a moment before the next element is looked up, because Vue updates the page
    // asynchronously.
    await advanceTime()
    getLabel('确认无误').click()
    await advanceTime()
    getButton('确定').click()
    await advanceTime()
    // The tap on the button has only started the check. The confirmation itself must not be sent
    // before the figures have arrived.
    expect(getPendingEndpoints()).toEqual([ENDPOINT.COMPANY_FIGURES])
    getButton('取消').click()
    // The figure is the same as before, so a changed sum can't be what stops the confirmation.
    // Only the cancellation is left as the reason.
    await respond(ENDPOINT.COMPANY_FIGURES, { countPerformance: 1 })
    expect(getPendingEndpoints()).toEqual([])
  })
})

test('a period stays unconfirmed if the server has not saved the confirmation', async () => {
  const { confirmation } = await openSheet(respond, TRAINING_SHEET, 'company')
  await respond(ENDPOINT.STATUS, { status: PERIOD_STATUS.OPEN })
  await respond(ENDPOINT.COMPANY_FIGURES, { countPerformance: 1 })
  await respond(ENDPOINT.COMPANY_BUYERS)
  // Calls the function directly, without the dialog and its check of the figures, so the next
  // request is the confirmation.
  const result = confirmation.submitConfirmation({ type: CONFIRMATION_TYPE.CORRECT, remark: '' })
  const isSaved = false
  await respond(ENDPOINT.CONFIRM, isSaved)
  // The request itself succeeds, but its data is `false`. This has to count as a failure, and
  // nothing is loaded again afterwards.
  expect(await result).toBe(false)
  expect(getPendingEndpoints()).toEqual([])
})

/** Whether the figures are those of the whole period. Only then can a company confirm them. */
describe('showsWholePeriod', () => {
  // The type follows from what `openSheet` resolves to, so the setters below stay in step with it.
  type Sheet = Awaited<ReturnType<typeof openSheet>>

  // The three setters share one signature, so the table can apply a filter and later remove it
  // with an empty string. Only the search needs an explicit call; the other two take effect when
  // their value changes.
  function searchFor(sheet: Sheet, text: string) {
    sheet.selection.searchText.value = text
    void sheet.selection.search()
  }
  function selectAssistant(sheet: Sheet, assistantId: string) {
    sheet.selection.assistantId.value = assistantId
  }
  function selectSaleType(sheet: Sheet, saleType: string) {
    sheet.saleType.value = saleType
  }

  test.each([
    { filter: 'a search', setFilter: searchFor, value: '138' },
    { filter: 'an assistant', setFilter: selectAssistant, value: '7' },
    { filter: 'a type of sale', setFilter: selectSaleType, value: '1' },
  ])('`showsWholePeriod` is false while the sheet is filtered by $filter', async ({ setFilter, value }) => {
    // The requests for the buyers are never answered in this test, so the result depends on the
    // figures alone.
    const sheet = await openSheet(respond, CLASS_SHEET, 'company')
    const { showsWholePeriod } = sheet.sales

    /** Responds to the request for the figures, and returns `showsWholePeriod` from before and after the response. */
    async function loadFigures() {
      // Lets the request leave first, so the next line reads the value in the middle of loading.
      await advanceTime()
      const whileLoading = showsWholePeriod.value
      await respond(ENDPOINT.COMPANY_FIGURES, { countPerformance: 1 })
      return { whileLoading, afterwards: showsWholePeriod.value }
    }

    // Even without a filter, the value is false until the figures have arrived. So a company can't
    // confirm a sum that it doesn't see yet.
    expect(await loadFigures()).toEqual({ whileLoading: false, afterwards: true })
    setFilter(sheet, value)
    expect(await loadFigures()).toEqual({ whileLoading: false, afterwards: false })
    setFilter(sheet, '')
    expect(await loadFigures()).toEqual({ whileLoading: false, afterwards: true })
  })
})
