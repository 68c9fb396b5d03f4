/** Tests which buttons the bar at the bottom of a lesson has. */

import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import type { BuyStatus, CourseRecord } from '@/apis/records/lessons'
import {
  getCourseButtons,
  getLessonButtons,
  getSeriesButtons,
  type BarButton,
} from '@/features/lessons/bottomBarButtons'
import { PLATFORM_WRITER_ID } from '@/features/lessons/courseAccess'

/** Creates a mock with the same shape as the result of `useAction`. */
const createActionMock = () => Object.assign(vi.fn(), { isLocked: ref(false) })

/** The parts of a `LessonDetail` that the buttons need. */
const detail = {
  kind: { writePage: { title: '写作业' }, favoriteType: 'course' },
  actions: {
    writeMessage: createActionMock(),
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
const getKeys = (buttons: BarButton[]) => buttons.map(({ key }) => key)
const findButton = (buttons: BarButton[], searchedKey: string) => buttons.find(({ key }) => key === searchedKey)!

beforeEach(() => {
  vi.clearAllMocks()
})

interface CourseCase {
  publisher: 'platform' | 'teacher'
  /**
   * What the user has bought: this course (`SINGLE`), its column, the membership (`VIP`), all courses of the platform
   * (`UNION`) or of the teachers (`UNION_MEMBER`). With `MEMBER` or without a status, the user has bought nothing.
   */
  status?: BuyStatus
  /** The keys of the buttons that sell the course or let the user give it to friends. */
  offers: string[]
}
test.each<CourseCase>([
  { publisher: 'platform', status: 'MEMBER', offers: ['buyCourse', 'membership'] },
  { publisher: 'platform', status: undefined, offers: ['buyCourse', 'membership'] },
  { publisher: 'platform', status: 'SINGLE', offers: ['membership'] },
  { publisher: 'platform', status: 'COLUMN', offers: ['membership'] },
  { publisher: 'platform', status: 'VIP', offers: ['gift'] },
  { publisher: 'platform', status: 'UNION', offers: ['gift'] },
  { publisher: 'teacher', status: 'MEMBER', offers: ['buyCourse', 'buyColumn'] },
  { publisher: 'teacher', status: 'SINGLE', offers: ['buyColumn'] },
  { publisher: 'teacher', status: 'COLUMN', offers: ['gift'] },
  // The membership doesn't include the courses of teachers, but members can still give them to friends.
  { publisher: 'teacher', status: 'VIP', offers: ['gift', 'buyCourse', 'buyColumn'] },
  { publisher: 'teacher', status: 'UNION_MEMBER', offers: [] },
])('a user with the status $status gets the offers $offers for a course of the $publisher', (courseCase) => {
  const { publisher, status, offers } = courseCase
  const writerId = publisher === 'platform' ? PLATFORM_WRITER_ID : TEACHER_ID
  const course = createCourse({ writerId, userBuyStatus: status })
  const keys = getKeys(getCourseButtons(detail, course, sale))
  // Sorted, because the order of the buttons isn't the subject of this test.
  expect(keys.sort()).toEqual(['home', 'favorite', 'write', ...offers].sort())
})

test('one button sells the course, another one the column', () => {
  const buttons = getCourseButtons(detail, createCourse({ writerId: TEACHER_ID }), sale)
  findButton(buttons, 'buyCourse').onClick()
  expect(sale.buyCourse).toHaveBeenCalledOnce()
  expect(sale.buyColumn).not.toHaveBeenCalled()
  findButton(buttons, 'buyColumn').onClick()
  expect(sale.buyColumn).toHaveBeenCalledOnce()
})

test('prices have two decimals or none', () => {
  const course = createCourse({ writerId: TEACHER_ID, coursePrice: '12.50', columnPrice: '99.00' })
  const buttons = getCourseButtons(detail, course, sale)
  expect(findButton(buttons, 'buyCourse').heading).toBe('¥12.50')
  expect(findButton(buttons, 'buyColumn').heading).toBe('¥99')
})

test('a course without a price cannot be bought on its own', () => {
  const course = createCourse({ coursePrice: '0.00' })
  expect(getKeys(getCourseButtons(detail, course, sale))).toEqual(['home', 'favorite', 'write', 'membership'])
})

test('members cannot give a course to friends if the server forbids it', () => {
  const course = createCourse({ userBuyStatus: 'VIP', courseGiving: false })
  expect(getKeys(getCourseButtons(detail, course, sale))).toEqual(['home', 'favorite', 'write'])
})

test('only lessons that can be favorites have a favorite button', () => {
  const withoutFavorites = { ...detail, kind: { ...detail.kind, favoriteType: undefined } }
  expect(getKeys(getLessonButtons(detail))).toEqual(['home', 'favorite', 'write'])
  expect(getKeys(getLessonButtons(withoutFavorites))).toEqual(['home', 'write'])
})

test('the lessons of training camps and gift packages have a button that opens the list of lessons', () => {
  const openCatalogue = vi.fn()
  const buttons = getSeriesButtons(detail, openCatalogue)
  expect(getKeys(buttons)).toEqual(['home', 'catalogue', 'write'])
  findButton(buttons, 'catalogue').onClick()
  expect(openCatalogue).toHaveBeenCalledOnce()
})
