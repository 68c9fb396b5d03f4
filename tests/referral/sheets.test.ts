/*
 * Drives the state behind the performance sheets while the test decides when and how each request
 * ends. `open` mounts a sheet without a period and then sets one. The tests answer the requests by
 * name with `respond`, or drop them with `loseResponse`. Both return the fields that were sent, so
 * one call covers a request and its effect. An empty `getPendingNames()` shows that the sheet is
 * waiting for nothing else. The last two tests need no requests, since they call the functions for
 * buyers and fans directly.
 */
import { expect, test } from 'vitest'
import { ref } from 'vue'
import { buyerFromClassSale, buyerFromDeduction, buyerFromTicketSale } from '@/features/referral/buyers'
import { getPhonePlaceholder, NEWEST_FIRST, changeSorting } from '@/features/referral/fans'
import { CLASSES, TRAININGS, type Source } from '@/pages/profile/achievementSheet/sources'
import { useSheet } from '@/pages/profile/achievementSheet/useSheet'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

const { respond, loseResponse, getPendingNames } = holdRequests()

/**
 * The period is missing at first, so setting `id` is what starts the loading. The ref is returned
 * as well, so that a test can switch to another period.
 */
async function open(source: Source, type: string) {
  const id = ref<number>()
  const sheet = await runInPage(() => useSheet(source, () => (id.value ? { id: id.value } : undefined)), {
    query: { type },
  })
  // The company's sheet sends this request before it has a period. Answering it here keeps it out
  // of the pending names that the tests check.
  if (type === 'company') await respond('salesSearchTerm', [])
  id.value = 1
  await advanceTime()
  return { ...sheet, id }
}

test('another period takes figures, status and buyers away, also when its load fails or the old one is late', async () => {
  const { id, figures, readiness, buyers, search } = await open(CLASSES, 'company')
  await respond('renderCompanyCountView', { countPerformance: 1 })
  await respond('renderCompanyList', [{ buyerName: '第一期的' }])
  await respond('readyConfirm', { status: 2 })
  expect([readiness.data.value?.status, buyers.rows.value.length]).toEqual([2, 1])

  // This second load of period 1 stays unanswered while the id changes, so its requests wait ahead
  // of those for period 2.
  void search()
  await advanceTime()
  id.value = 2
  // These late answers belong to period 1. The id '2' in the request that is lost afterwards shows
  // that the older ones are used up.
  await respond('renderCompanyCountView', { countPerformance: 1 })
  await respond('renderCompanyList', [{ buyerName: '第一期的' }])
  expect(await loseResponse('renderCompanyCountView')).toMatchObject({ id: '2' })
  await loseResponse('renderCompanyList')
  // No `readyConfirm` is pending, so a load that fails doesn't go on to ask for the status.
  expect([figures.data.value, readiness.data.value, buyers.rows.value, getPendingNames()]).toEqual([
    undefined,
    undefined,
    [],
    [],
  ])
})

test('a training asks for its status first, and keeps the search from the figures', async () => {
  const { searchField, search, confirm, readiness } = await open(TRAININGS, 'company')
  // The figures and the list of a training wait for the status, so nothing else is requested once
  // it is lost.
  await loseResponse('readyConfirm')
  expect(getPendingNames()).toEqual([])

  searchField.value = '138'
  void search()
  await respond('readyConfirm', { status: 3 })
  const forFigures = await respond('renderCompanyCountView', { countPerformance: 1 })
  expect([forFigures.queryConfirmRefund, forFigures.searchField]).toEqual(['false', undefined])
  expect(await respond('renderCompanyList')).toMatchObject({ queryConfirmRefund: 'false', searchField: '138' })
  expect([readiness.data.value?.status, getPendingNames()]).toEqual([3, []])

  // When the answer is `false`, `confirm` resolves to undefined and the sheet loads nothing again.
  const saved = confirm({ type: 1, remark: '' })
  await respond('confirm', false)
  expect([await saved, getPendingNames()]).toEqual([undefined, []])
})

test.each<[string, Partial<Record<'salesUserId' | 'searchField' | 'kind', string>>]>([
  ['a search', { searchField: '138' }],
  ['a sales person', { salesUserId: '7' }],
  ['a kind of sale', { kind: '1' }],
])('a company confirms the whole period again only once %s is gone and the figures have come', async (_, by) => {
  const id = ref<number>()
  const kind = ref('')
  const useKinds = () =>
    useSheet(
      CLASSES,
      () => (id.value ? { id: 1 } : undefined),
      () => ({ countType: kind.value }),
    )
  const sheet = await runInPage(useKinds, { query: { type: 'company' } })
  await respond('salesSearchTerm', [])
  id.value = 1

  // Each round adds two values, one before the figures arrive and one after. The period stays the
  // same, so only the narrowing can make the middle round differ.
  const seen = []
  for (const narrowing of [{}, by, {}] as Array<typeof by>) {
    sheet.salesUserId.value = narrowing.salesUserId ?? ''
    kind.value = narrowing.kind ?? ''
    sheet.searchField.value = narrowing.searchField ?? ''
    // Typed text only takes effect through `search`, while the other two filters load again by
    // themselves. The first round needs no call because the new id starts the load.
    if (by.searchField && seen.length) void sheet.search()
    await advanceTime()
    seen.push(sheet.isUnfiltered.value)
    await respond('renderCompanyCountView', { countPerformance: 1 })
    seen.push(sheet.isUnfiltered.value)
  }
  expect(seen).toEqual([false, true, false, false, false, true])
})

// Even for a training, this type of sheet loads its figures without waiting for `readyConfirm`.
test('an assistant’s own sheet asks for no status', async () => {
  await open(TRAININGS, 'sale')
  expect(await respond('renderSalesCountView', { personQuantity: 1 })).toMatchObject({ queryConfirmRefund: 'true' })
  expect(await respond('renderSalesPageView', [])).not.toHaveProperty('queryConfirmRefund')
  expect(getPendingNames()).toEqual([])
})

test('each list words a refunded buyer in its own way', () => {
  // The commission shows that amounts are cut off and not rounded: 12.346 becomes 12.34, where
  // rounding would give 12.35.
  const sale = { commission: 12.346, payAmount: 88, refundPrice: 88, refundTime: 1, isConfirm: 0, type: 2 }
  const labels = ({ facts }: { facts: string[][] }) => facts.map(([label]) => label).join('')
  const refunded = buyerFromClassSale({ ...sale, orderState: 1 }, true)
  expect(refunded).toMatchObject({ tags: [{ text: '已退款' }], commission: { text: '¥-12.34', tone: 'loss' } })
  expect(labels(refunded)).toBe('支付金额：退款金额：退款时间:助教：')
  expect(buyerFromClassSale(sale, false)).toMatchObject({
    tags: [{ text: '未确认' }, { text: '复训' }],
    commission: undefined,
  })
  // The same `orderState` that marks a class sale as refunded adds no tag to a ticket sale.
  expect(buyerFromTicketSale({ ...sale, orderState: 1 }, true).tags).toEqual([])
  expect(labels(buyerFromTicketSale({ ...sale, state: 2 }, false))).toBe('支付金额：')
  expect(labels(buyerFromDeduction({ status: 1 }, false, false))).toBe('姓名：电话：支付金额：支付时间：退款时间:')
})

test('fans: a column starts descending and turns round, but for the phones; a number needs both permissions', () => {
  let sorting = NEWEST_FIRST
  // Each result is the input of the next call. Column '0' turns to ascending at once because the
  // initial sorting is already descending by it, while '1' starts descending and then alternates.
  const orders = ['0', '1', '1', '1', '3'].map((type) => (sorting = changeSorting(type, sorting)).orderby)
  expect(orders).toEqual(['asc', 'desc', 'asc', 'desc', 'desc'])
  // Column '3' has only one direction, so choosing it again returns the very same object.
  expect(changeSorting('3', sorting)).toBe(sorting)

  const fan = { id: 7, userId: 7, telephone: '13800001000', otherCanSeetelephone: 1 }
  const lines = [fan, { ...fan, otherCanSeetelephone: 0 }, { ...fan, telephone: '' }].map((one) =>
    getPhonePlaceholder(one, true),
  )
  expect([getPhonePlaceholder(fan, false), ...lines]).toEqual(['ID:7', '', '电话：未授权', '电话：暂无'])
})
