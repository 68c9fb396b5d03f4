/** Helpers for tests of performance sheets. They run the logic of the page without its template. */

import { ref } from 'vue'
import { PERIOD_STATUS } from '@/apis/records/performanceSheets'
import { CLASS_SHEET, type SheetKind, type SheetView } from '@/pages/profile/achievementSheet/sheetKinds'
import { usePerformanceSheet } from '@/pages/profile/achievementSheet/usePerformanceSheet'
import { advanceTime } from '../support/clock'
import type { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

/** The last parts of the endpoints' paths. They are the same for classes and trainings. */
export const ENDPOINT = {
  ASSISTANTS: 'salesSearchTerm',
  COMPANY_FIGURES: 'renderCompanyCountView',
  COMPANY_BUYERS: 'renderCompanyList',
  ASSISTANT_FIGURES: 'renderSalesCountView',
  ASSISTANT_BUYERS: 'renderSalesPageView',
  STATUS: 'readyConfirm',
  CONFIRM: 'confirm',
}

type Respond = ReturnType<typeof holdRequests>['respond']

/** Opens a sheet, and selects period 1. Tests can change the returned `periodId` and `saleType`, as a user would do. */
export async function openSheet(respond: Respond, kind: SheetKind, view: SheetView) {
  const periodId = ref<number>() // The page knows it only after it has loaded the list of periods.
  const saleType = ref('')
  const getPeriod = () => (periodId.value ? { id: periodId.value } : undefined)
  const getExtraFilters = () => ({ countType: saleType.value })
  const sheet = await runInPage(() => usePerformanceSheet({ kind, getPeriod, getExtraFilters }), {
    query: { type: view },
  })
  // Only a company can filter the sales by assistant.
  if (view === 'company') await respond(ENDPOINT.ASSISTANTS, [])
  periodId.value = 1
  await advanceTime()
  return { ...sheet, periodId, saleType }
}

/** Opens the sheet of a class for a company, and loads period 1, which has one buyer and can be confirmed. */
export async function openLoadedClassSheet(respond: Respond) {
  const sheet = await openSheet(respond, CLASS_SHEET, 'company')
  await respond(ENDPOINT.COMPANY_FIGURES, { countPerformance: 1 })
  await respond(ENDPOINT.COMPANY_BUYERS, [{ buyerName: '第一期的' }])
  await respond(ENDPOINT.STATUS, { status: PERIOD_STATUS.OPEN })
  return sheet
}
