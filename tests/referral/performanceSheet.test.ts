import { describe, expect, test } from 'vitest'
import { ref } from 'vue'
import { CONFIRMATION_TYPE, PERIOD_STATUS } from '@/apis/records/performanceSheets'
import {
  CLASS_SHEET,
  TRAINING_SHEET,
  type SheetKind,
  type SheetView,
} from '@/pages/profile/achievementSheet/sheetKinds'
import { usePerformanceSheet } from '@/pages/profile/achievementSheet/usePerformanceSheet'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

/**
 * A performance sheet loads the figures and the buyers of a period. A company also loads the status of the period, and
 * can confirm it. The last parts of the paths of these endpoints are the same for classes and trainings.
 */
const COMPANY_FIGURES = 'renderCompanyCountView'
const COMPANY_BUYERS = 'renderCompanyList'
const ASSISTANT_FIGURES = 'renderSalesCountView'
const ASSISTANT_BUYERS = 'renderSalesPageView'
const STATUS = 'readyConfirm'

const { respond, loseResponse, getPendingEndpoints } = holdRequests()

/**
 * Opens a sheet with the period 1. The user can select another period with `periodId`, and a type of sale with
 * `saleType`.
 */
async function openSheet(kind: SheetKind, view: SheetView) {
  const periodId = ref<number>()
  const saleType = ref('')
  const useSheet = () =>
    usePerformanceSheet(
      kind,
      () => (periodId.value ? { id: periodId.value } : undefined),
      () => ({ countType: saleType.value }),
    )
  const sheet = await runInPage(useSheet, { query: { type: view } })
  if (view === 'company') await respond('salesSearchTerm', [])
  periodId.value = 1
  await advanceTime()
  return { ...sheet, periodId, saleType }
}

describe('after the user has selected another period', () => {
  async function openLoadedSheet() {
    const sheet = await openSheet(CLASS_SHEET, 'company')
    await respond(COMPANY_FIGURES, { countPerformance: 1 })
    await respond(COMPANY_BUYERS, [{ buyerName: '第一期的' }])
    await respond(STATUS, { status: PERIOD_STATUS.OPEN })
    return sheet
  }

  test('nothing of the previous period is shown, even if the new period can not be loaded', async () => {
    const { periodId, sales, confirmation } = await openLoadedSheet()
    expect(confirmation.statusRequest.data.value?.status).toBe(PERIOD_STATUS.OPEN)
    expect(sales.buyers.rows.value).toHaveLength(1)

    periodId.value = 2
    expect(await loseResponse(COMPANY_FIGURES)).toMatchObject({ id: '2' })
    await loseResponse(COMPANY_BUYERS)
    expect(sales.figuresRequest.data.value).toBeUndefined()
    expect(confirmation.statusRequest.data.value).toBeUndefined()
    expect(sales.buyers.rows.value).toEqual([])
    expect(getPendingEndpoints()).toEqual([])
  })

  test('late responses about the previous period are ignored', async () => {
    const { periodId, selection, sales } = await openLoadedSheet()
    void selection.search()
    await advanceTime()
    periodId.value = 2
    await respond(COMPANY_FIGURES, { countPerformance: 1 })
    await respond(COMPANY_BUYERS, [{ buyerName: '第一期的' }])
    expect(sales.figuresRequest.data.value).toBeUndefined()
    expect(sales.buyers.rows.value).toEqual([])
    expect(getPendingEndpoints()).toEqual([COMPANY_FIGURES, COMPANY_BUYERS])
  })
})

describe('the sheet of a training', () => {
  test('loads the status of the period first, and nothing else if that fails', async () => {
    await openSheet(TRAINING_SHEET, 'company')
    await loseResponse(STATUS)
    expect(getPendingEndpoints()).toEqual([])
  })

  test('of a confirmed period contains no unconfirmed refunds', async () => {
    const { confirmation } = await openSheet(TRAINING_SHEET, 'company')
    await respond(STATUS, { status: PERIOD_STATUS.CONFIRMED })
    expect(await respond(COMPANY_FIGURES, { countPerformance: 1 })).toMatchObject({ queryConfirmRefund: 'false' })
    expect(await respond(COMPANY_BUYERS)).toMatchObject({ queryConfirmRefund: 'false' })
    expect(confirmation.statusRequest.data.value?.status).toBe(PERIOD_STATUS.CONFIRMED)
    expect(getPendingEndpoints()).toEqual([])
  })

  test('can be searched for buyers, and still shows the figures of all buyers', async () => {
    const { selection } = await openSheet(TRAINING_SHEET, 'company')
    await loseResponse(STATUS)
    selection.searchText.value = '138'
    void selection.search()
    await respond(STATUS, { status: PERIOD_STATUS.CONFIRMED })
    expect(await respond(COMPANY_FIGURES, { countPerformance: 1 })).not.toHaveProperty('searchField')
    expect(await respond(COMPANY_BUYERS)).toMatchObject({ searchField: '138' })
  })

  test('is not confirmed if the server has not saved the confirmation', async () => {
    const { confirmation } = await openSheet(TRAINING_SHEET, 'company')
    await respond(STATUS, { status: PERIOD_STATUS.OPEN })
    await respond(COMPANY_FIGURES, { countPerformance: 1 })
    await respond(COMPANY_BUYERS)
    const result = confirmation.confirmPeriod({ type: CONFIRMATION_TYPE.CORRECT, remark: '' })
    await respond('confirm', false)
    expect(await result).toBeUndefined()
    expect(getPendingEndpoints()).toEqual([])
  })

  test('of an assistant needs no status', async () => {
    await openSheet(TRAINING_SHEET, 'sale')
    expect(await respond(ASSISTANT_FIGURES, { personQuantity: 1 })).toMatchObject({ queryConfirmRefund: 'true' })
    expect(await respond(ASSISTANT_BUYERS, [])).not.toHaveProperty('queryConfirmRefund')
    expect(getPendingEndpoints()).toEqual([])
  })
})

describe('a company can only confirm the figures of the whole period', () => {
  type Sheet = Awaited<ReturnType<typeof openSheet>>

  function searchFor(sheet: Sheet, text: string) {
    sheet.selection.searchText.value = text
    void sheet.selection.search()
  }

  test.each([
    {
      narrowing: 'a search',
      apply: (sheet: Sheet) => searchFor(sheet, '138'),
      remove: (sheet: Sheet) => searchFor(sheet, ''),
    },
    {
      narrowing: 'an assistant',
      apply: (sheet: Sheet) => void (sheet.selection.assistantId.value = '7'),
      remove: (sheet: Sheet) => void (sheet.selection.assistantId.value = ''),
    },
    {
      narrowing: 'a type of sale',
      apply: (sheet: Sheet) => void (sheet.saleType.value = '1'),
      remove: (sheet: Sheet) => void (sheet.saleType.value = ''),
    },
  ])('and not those for $narrowing', async ({ apply, remove }) => {
    const sheet = await openSheet(CLASS_SHEET, 'company')
    const { showsWholePeriod } = sheet.sales
    async function loadFigures() {
      await advanceTime()
      expect(showsWholePeriod.value).toBe(false)
      await respond(COMPANY_FIGURES, { countPerformance: 1 })
    }

    await loadFigures()
    expect(showsWholePeriod.value).toBe(true)

    apply(sheet)
    await loadFigures()
    expect(showsWholePeriod.value).toBe(false)

    remove(sheet)
    await loadFigures()
    expect(showsWholePeriod.value).toBe(true)
  })
})
