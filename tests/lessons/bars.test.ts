import { expect, test, vi } from 'vitest'
import { ref } from 'vue'
import type { BuyStatus, CourseRecord } from '@/apis/records/lessons'
import { courseBar, plainBar, seriesBar } from '@/features/lessons/bars'

const write = Object.assign(vi.fn(), { running: ref(false), unlock() {} })
const detail = { write, kind: { write: { title: '写作业' } }, favourite: { on: ref(false), toggle: vi.fn() } }
const shop = { give: vi.fn(), buyVip: vi.fn(), buyCourse: vi.fn() }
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
  const keys = courseBar(detail, course({ writerId, userBuyStatus }), shop).map(({ key }) => key)
  expect(keys.sort()).toEqual([...ALWAYS, ...more].sort())
})

test('prices keep their last zero, a free course is never sold alone, and buying says what', () => {
  const [single, column] = courseBar(detail, course({ writerId: 7 }), shop).slice(-2)
  expect([single.price, column.price]).toEqual(['¥12.50', '¥99'])
  single.run()
  column.run()
  expect(shop.buyCourse.mock.calls).toEqual([[{}], [{ column: true }]])
  expect(courseBar(detail, course({ coursePrice: '0.00', courseGiving: false }), shop).map(({ key }) => key)).toEqual([
    ...ALWAYS,
    'vip',
  ])
})

test('the other lessons have bars of three', () => {
  const open = vi.fn()
  const series = seriesBar(detail, open)
  series[1].run()
  expect(open).toHaveBeenCalledOnce()
  expect([plainBar(detail), plainBar(detail, false), series].map((bar) => bar.map(({ key }) => key))).toEqual([
    ALWAYS,
    ['home', 'write'],
    ['home', 'catalogue', 'write'],
  ])
})
