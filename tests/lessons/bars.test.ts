/*
 * Checks which buttons the bottom bar of a lesson offers, depending on who wrote the course, what
 * the user has bought and what it costs. The bars are built from plain objects and mocks, without
 * rendering, and compared by the keys of their buttons.
 */
import { expect, test, vi } from 'vitest'
import { ref } from 'vue'
import type { BuyStatus, CourseRecord } from '@/apis/records/lessons'
import { getCourseBar, getLessonBar, getSeriesBar } from '@/features/lessons/bottomBarItems'

const write = Object.assign(vi.fn(), { isRunning: ref(false), unlock() {} })
const detail = {
  write,
  kind: { writePage: { title: '写作业' } },
  favourite: { isFavourite: ref(false), toggle: vi.fn() },
}
const sale = { openGiftPage: vi.fn(), openMembershipPage: vi.fn(), buyCourse: vi.fn(), buyColumn: vi.fn() }
/**
 * The cast lets a test give only the fields that matter to it; the others come from these
 * defaults.
 */
const course = (fields: Partial<CourseRecord>) =>
  ({
    courseId: 1,
    columnId: 2,
    courseTitle: '',
    writerId: 1,
    coursePrice: '12.50',
    columnPrice: '99.00',
    courseGiving: true,
    ...fields,
  }) as CourseRecord

const ALWAYS = ['home', 'favourite', 'write']
test.each<[writerId: number, status: BuyStatus | undefined, more: string[]]>([
  [1, 'MEMBER', ['single', 'vip']],
  [1, undefined, ['single', 'vip']],
  [1, 'SINGLE', ['vip']],
  [1, 'COLUMN', ['vip']],
  [1, 'VIP', ['give']],
  [1, 'UNION', ['give']],
  [7, 'MEMBER', ['single', 'column']],
  [7, 'SINGLE', ['column']],
  [7, 'COLUMN', ['give']],
  [7, 'VIP', ['give', 'single', 'column']],
  [7, 'UNION_MEMBER', []],
])('a course of writer %i offers a member with %s: %j', (writerId, userBuyStatus, more) => {
  const keys = getCourseBar(detail, course({ writerId, userBuyStatus }), sale).map(({ key }) => key)
  // Both sides are sorted, so this test says nothing about the order of the buttons.
  expect(keys.sort()).toEqual([...ALWAYS, ...more].sort())
})

test('prices keep their last zero, a free course is never sold alone, and buying says what', () => {
  // Without a purchase, a course of writer 7 ends with these two buttons, in this order.
  const [single, column] = getCourseBar(detail, course({ writerId: 7 }), sale).slice(-2)
  expect([single.heading, column.heading]).toEqual(['¥12.50', '¥99'])
  single.onClick()
  // The mocks in `sale` are shared by the tests. No earlier test clicks a button, so the counts
  // start at zero.
  expect([sale.buyCourse.mock.calls.length, sale.buyColumn.mock.calls.length]).toEqual([1, 0])
  column.onClick()
  expect([sale.buyCourse.mock.calls.length, sale.buyColumn.mock.calls.length]).toEqual([1, 1])
  // The course is by writer 1 here. At a price of 0.00 its own button disappears, while `vip`
  // stays.
  expect(
    getCourseBar(detail, course({ coursePrice: '0.00', courseGiving: false }), sale).map(({ key }) => key),
  ).toEqual([...ALWAYS, 'vip'])
})

test('the other lessons have bars of three', () => {
  const open = vi.fn()
  const series = getSeriesBar(detail, open)
  series[1].onClick()
  expect(open).toHaveBeenCalledOnce()
  expect([getLessonBar(detail), getLessonBar(detail, false), series].map((bar) => bar.map(({ key }) => key))).toEqual([
    ALWAYS,
    ['home', 'write'],
    ['home', 'catalogue', 'write'],
  ])
})
