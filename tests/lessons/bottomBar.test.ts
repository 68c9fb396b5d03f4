import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import type { BuyStatus, CourseRecord } from '@/apis/records/lessons'
import { getCourseBar, getLessonBar, getSeriesBar, type BarItem } from '@/features/lessons/bottomBarItems'
import { PLATFORM_WRITER_ID } from '@/features/lessons/courseAccess'

const detail = {
  kind: { writePage: { title: '写作业' }, favoriteType: 'course' },
  actions: {
    write: Object.assign(vi.fn(), { isRunning: ref(false) }),
    favorite: { isFavorite: ref(false), toggle: vi.fn() },
  },
}
const sale = { openGiftPage: vi.fn(), openMembershipPage: vi.fn(), buyCourse: vi.fn(), buyColumn: vi.fn() }

const TEACHER_ID = 7
const createCourse = (fields: Partial<CourseRecord>): CourseRecord => ({
  courseId: 1,
  columnId: 2,
  courseTitle: '',
  writerId: PLATFORM_WRITER_ID,
  coursePrice: '12.50',
  columnPrice: '99.00',
  courseGiving: true,
  ...fields,
})
const getKeys = (items: BarItem[]) => items.map(({ key }) => key)

beforeEach(() => {
  vi.clearAllMocks()
})

interface CourseCase {
  owner: 'platform' | 'teacher'
  /** What the user has bought. With `MEMBER` or without a status, the user has bought nothing. */
  status?: BuyStatus
  /** The keys of the buttons that sell the course or let the user give it to friends. */
  offers: string[]
}
test.each<CourseCase>([
  { owner: 'platform', status: 'MEMBER', offers: ['single', 'vip'] },
  { owner: 'platform', status: undefined, offers: ['single', 'vip'] },
  { owner: 'platform', status: 'SINGLE', offers: ['vip'] },
  { owner: 'platform', status: 'COLUMN', offers: ['vip'] },
  { owner: 'platform', status: 'VIP', offers: ['give'] },
  { owner: 'platform', status: 'UNION', offers: ['give'] },
  { owner: 'teacher', status: 'MEMBER', offers: ['single', 'column'] },
  { owner: 'teacher', status: 'SINGLE', offers: ['column'] },
  { owner: 'teacher', status: 'COLUMN', offers: ['give'] },
  { owner: 'teacher', status: 'VIP', offers: ['give', 'single', 'column'] },
  { owner: 'teacher', status: 'UNION_MEMBER', offers: [] },
])('offers $offers for a course of the $owner with the status $status', ({ owner, status, offers }) => {
  const writerId = owner === 'platform' ? PLATFORM_WRITER_ID : TEACHER_ID
  const keys = getKeys(getCourseBar(detail, createCourse({ writerId, userBuyStatus: status }), sale))
  expect(keys.sort()).toEqual(['home', 'favorite', 'write', ...offers].sort())
})

test('sells the course or the column, depending on the button', () => {
  const items = getCourseBar(detail, createCourse({ writerId: TEACHER_ID }), sale)
  const courseButton = items.find(({ key }) => key === 'single')!
  const columnButton = items.find(({ key }) => key === 'column')!
  expect(courseButton.heading).toBe('¥12.50')
  expect(columnButton.heading).toBe('¥99')

  courseButton.onClick()
  expect(sale.buyCourse).toHaveBeenCalledOnce()
  expect(sale.buyColumn).not.toHaveBeenCalled()
  columnButton.onClick()
  expect(sale.buyColumn).toHaveBeenCalledOnce()
})

test('offers neither to buy a course without a price, nor to give a course that can not be given', () => {
  const course = createCourse({ coursePrice: '0.00', courseGiving: false })
  expect(getKeys(getCourseBar(detail, course, sale))).toEqual(['home', 'favorite', 'write', 'vip'])
})

test('has a favorite button only below lessons that can be favorites', () => {
  const withoutFavorites = { ...detail, kind: { ...detail.kind, favoriteType: undefined } }
  expect(getKeys(getLessonBar(detail))).toEqual(['home', 'favorite', 'write'])
  expect(getKeys(getLessonBar(withoutFavorites))).toEqual(['home', 'write'])
})

test('leads to the list of lessons from a training camp or a gift package', () => {
  const openCatalogue = vi.fn()
  const items = getSeriesBar(detail, openCatalogue)
  expect(getKeys(items)).toEqual(['home', 'catalogue', 'write'])
  items[1].onClick()
  expect(openCatalogue).toHaveBeenCalledOnce()
})
