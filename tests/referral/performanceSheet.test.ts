/**
 * A performance sheet loads the figures and the buyers of a period. A company also loads the status of the period, and
 * can confirm it.
 */

import { describe, expect, test } from 'vitest'
import { h, ref } from 'vue'
import { CONFIRMATION_TYPE, PERIOD_STATUS } from '@/apis/records/performanceSheets'
import PeriodConfirmation from '@/pages/profile/achievementSheet/PeriodConfirmation.vue'
import {
  CLASS_SHEET,
  TRAINING_SHEET,
  type SheetKind,
  type SheetView,
} from '@/pages/profile/achievementSheet/sheetKinds'
import { usePerformanceSheet } from '@/pages/profile/achievementSheet/usePerformanceSheet'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { getButton, renderOnPage } from '../support/renderOnPage'
import { runInPage } from '../support/runInPage'

/** The endpoints, by the last parts of their paths, which are the same for classes and trainings. */
const ENDPOINT = {
  ASSISTANTS: 'salesSearchTerm',
  COMPANY_FIGURES: 'renderCompanyCountView',
  COMPANY_BUYERS: 'renderCompanyList',
  ASSISTANT_FIGURES: 'renderSalesCountView',
  ASSISTANT_BUYERS: 'renderSalesPageView',
  STATUS: 'readyConfirm',
  CONFIRM: 'confirm',
}

const { respond, loseResponse, getPendingEndpoints } = holdRequests()

/** Opens a sheet, and selects period 1. Tests can change the returned `periodId` and `saleType`, as a user would do. */
async function openSheet(kind: SheetKind, view: SheetView) {
  const periodId = ref<number>() // The page knows it only after it has loaded the list of periods.
  const saleType = ref('')
  const useSheet = () =>
    usePerformanceSheet(
      kind,
      () => (periodId.value ? { id: periodId.value } : undefined),
      () => ({ countType: saleType.value }),
    )
  const sheet = await runInPage(useSheet, { query: { type: view } })
  // Only a company can filter the sales by assistant.
  if (view === 'company') await respond(ENDPOINT.ASSISTANTS, [])
  periodId.value = 1
  await advanceTime()
  return { ...sheet, periodId, saleType }
}

describe('after the user has selected another period', () => {
  async function openLoadedSheet() {
    const sheet = await openSheet(CLASS_SHEET, 'company')
    await respond(ENDPOINT.COMPANY_FIGURES, { countPerformance: 1 })
    await respond(ENDPOINT.COMPANY_BUYERS, [{ buyerName: '第一期的' }])
    await respond(ENDPOINT.STATUS, { status: PERIOD_STATUS.OPEN })
    return sheet
  }

  test('nothing of the previous period is shown, even if the new period can not be loaded', async () => {
    const { periodId, sales, confirmation } = await openLoadedSheet()
    expect(confirmation.statusRequest.data.value?.status).toBe(PERIOD_STATUS.OPEN)
    expect(sales.buyers.rows.value).toHaveLength(1)

    periodId.value = 2
    expect(await loseResponse(ENDPOINT.COMPANY_FIGURES)).toMatchObject({ id: '2' })
    await loseResponse(ENDPOINT.COMPANY_BUYERS)
    expect(sales.figuresRequest.data.value).toBeUndefined()
    expect(confirmation.statusRequest.data.value).toBeUndefined()
    expect(sales.buyers.rows.value).toEqual([])
    expect(getPendingEndpoints()).toEqual([])
  })

  test('late responses about the previous period are ignored', async () => {
    const { periodId, selection, sales } = await openLoadedSheet()
    void selection.search() // Requests the figures and the buyers of period 1 again.
    await advanceTime()
    periodId.value = 2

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

/** Before a company confirms a period, the figures are loaded again, because they may have changed. */
describe('while the figures are checked before a confirmation', () => {
  async function openUnconfirmedSheet() {
    const sheet = await openSheet(CLASS_SHEET, 'company')
    await respond(ENDPOINT.COMPANY_FIGURES, { countPerformance: 1 })
    await respond(ENDPOINT.COMPANY_BUYERS, [])
    await respond(ENDPOINT.STATUS, { status: PERIOD_STATUS.OPEN })
    return sheet
  }

  test('the user can select another period, which never shows the figures of the first one', async () => {
    const { periodId, sales } = await openUnconfirmedSheet()
    const hasChanged = sales.updateChangedFigures()
    await advanceTime()
    periodId.value = 2
    await respond(ENDPOINT.COMPANY_FIGURES, { countPerformance: 5 })
    expect(await hasChanged).toBe(true)
    expect(sales.figuresRequest.data.value).toBeUndefined()
  })

  test('the user can cancel, and nothing is confirmed', async () => {
    const sheet = await openUnconfirmedSheet()
    await renderOnPage(() => h(PeriodConfirmation, { sheet }))
    getButton('确认').click()
    await advanceTime()
    document.querySelector<HTMLElement>('[role="radio"], input[type="radio"]')!.click() // "确认无误"
    await advanceTime()
    getButton('确定').click()
    await advanceTime()
    expect(getPendingEndpoints()).toEqual([ENDPOINT.COMPANY_FIGURES])
    getButton('取消').click()
    await respond(ENDPOINT.COMPANY_FIGURES, { countPerformance: 1 })
    expect(getPendingEndpoints()).toEqual([])
  })
})

/** The field `queryConfirmRefund` says whether the figures include refunds that no company has confirmed yet. */
describe('the sheet of a training', () => {
  test('loads the status of the period first, and nothing else if that fails', async () => {
    await openSheet(TRAINING_SHEET, 'company')
    await loseResponse(ENDPOINT.STATUS)
    expect(getPendingEndpoints()).toEqual([])
  })

  test('contains no unconfirmed refunds if the period is confirmed', async () => {
    const { confirmation } = await openSheet(TRAINING_SHEET, 'company')
    await respond(ENDPOINT.STATUS, { status: PERIOD_STATUS.CONFIRMED })
    const figureFields = await respond(ENDPOINT.COMPANY_FIGURES, { countPerformance: 1 })
    expect(figureFields).toMatchObject({ queryConfirmRefund: 'false' })
    expect(await respond(ENDPOINT.COMPANY_BUYERS)).toMatchObject({ queryConfirmRefund: 'false' })
    expect(confirmation.statusRequest.data.value?.status).toBe(PERIOD_STATUS.CONFIRMED)
    expect(getPendingEndpoints()).toEqual([])
  })

  test('can be searched for buyers, and still shows the figures of all buyers', async () => {
    const { selection } = await openSheet(TRAINING_SHEET, 'company')
    await loseResponse(ENDPOINT.STATUS)
    selection.searchText.value = '138'
    void selection.search()
    await respond(ENDPOINT.STATUS, { status: PERIOD_STATUS.CONFIRMED })
    expect(await respond(ENDPOINT.COMPANY_FIGURES, { countPerformance: 1 })).not.toHaveProperty('searchField')
    expect(await respond(ENDPOINT.COMPANY_BUYERS)).toMatchObject({ searchField: '138' })
  })

  test('stays unconfirmed if the server has not saved the confirmation', async () => {
    const { confirmation } = await openSheet(TRAINING_SHEET, 'company')
    await respond(ENDPOINT.STATUS, { status: PERIOD_STATUS.OPEN })
    await respond(ENDPOINT.COMPANY_FIGURES, { countPerformance: 1 })
    await respond(ENDPOINT.COMPANY_BUYERS)
    const result = confirmation.confirmPeriod({ type: CONFIRMATION_TYPE.CORRECT, remark: '' })
    const isSaved = false
    await respond(ENDPOINT.CONFIRM, isSaved)
    expect(await result).toBeUndefined()
    expect(getPendingEndpoints()).toEqual([])
  })

  test('is loaded without the status for an assistant, and includes unconfirmed refunds', async () => {
    await openSheet(TRAINING_SHEET, 'sale') // The view of an assistant.
    const figureFields = await respond(ENDPOINT.ASSISTANT_FIGURES, { personQuantity: 1 })
    expect(figureFields).toMatchObject({ queryConfirmRefund: 'true' })
    expect(await respond(ENDPOINT.ASSISTANT_BUYERS, [])).not.toHaveProperty('queryConfirmRefund')
    expect(getPendingEndpoints()).toEqual([])
  })
})

/** A company can only confirm the figures while this is true. */
describe('showsWholePeriod', () => {
  type Sheet = Awaited<ReturnType<typeof openSheet>>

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
  ])('is false while the sheet is filtered by $filter', async ({ setFilter, value }) => {
    const sheet = await openSheet(CLASS_SHEET, 'company')
    const { showsWholePeriod } = sheet.sales

    /** Responds to the request for the figures, and returns `showsWholePeriod` from before and after the response. */
    async function loadFigures() {
      await advanceTime()
      const whileLoading = showsWholePeriod.value
      await respond(ENDPOINT.COMPANY_FIGURES, { countPerformance: 1 })
      return { whileLoading, afterwards: showsWholePeriod.value }
    }

    expect(await loadFigures()).toEqual({ whileLoading: false, afterwards: true })
    setFilter(sheet, value)
    expect(await loadFigures()).toEqual({ whileLoading: false, afterwards: false })
    setFilter(sheet, '')
    expect(await loadFigures()).toEqual({ whileLoading: false, afterwards: true })
  })
})
