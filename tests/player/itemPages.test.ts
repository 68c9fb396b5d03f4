/** The pages that the mini player and the button "list" of a detail page open. */

import { beforeEach, describe, expect, test } from 'vitest'
import { ITEM_TYPE } from '@/apis/records/player'
import { WEEKLY_NEWS_TYPE } from '@/apis/records/weeklyNews'
import { openItemPage, returnToList } from '@/components/player/itemPages'
import { getOpenPages, push, relaunch } from '@/navigation'
import type { Item } from '@/store/player'
import { currentCampId } from '@/store/currentClass'
import { createItem, player } from '@/store/player/state'

const HOME_PAGE = 'pages/index/Index'
const COURSE_PAGE = 'pages/home/courseDetail/CourseDetail'
const FAVORITES_PAGE = 'pages/profile/collectList/CollectList'

const ITEM_ID = 5
const OTHER_ITEM_ID = 9

/** The id of the current training camp, which the server calls `trainingId`. */
const CURRENT_CAMP_ID = 6
const COLUMN_ID = 11

/** The server's `writerId` for the columns of the platform itself. */
const PLATFORM_WRITER_ID = 1
const TEACHER_ID = 4

/**
 * Returns the routes of all pages above the home page, such as "CourseDetail?courseId=5". Pages open and close before
 * their code has loaded, so the tests don't have to wait.
 */
function getRoutesAboveHome() {
  return getOpenPages()
    .slice(1)
    .map(({ path, query }) => {
      const params = new URLSearchParams(query as Record<string, string>).toString()
      const name = path.split('/').at(-1)
      return params ? `${name}?${params}` : name
    })
}

beforeEach(async () => {
  currentCampId.set(String(CURRENT_CAMP_ID))
  await relaunch(HOME_PAGE)
})

interface ItemCase {
  itemName: string
  /** The fields besides the id, which is always `ITEM_ID`. */
  item: Omit<Partial<Item>, 'id'> & { type: number }
}

test.each<ItemCase & { route: string }>([
  {
    itemName: 'a course',
    item: { type: ITEM_TYPE.COURSE },
    route: `CourseDetail?courseId=${ITEM_ID}&currentId=${ITEM_ID}`,
  },
  {
    itemName: 'an audio lesson of the favorites',
    item: { type: ITEM_TYPE.FAVORITE_AUDIO },
    route: `audioDetail?audioId=${ITEM_ID}&typeId=${ITEM_TYPE.FAVORITE_AUDIO}&currentId=${ITEM_ID}`,
  },
  {
    itemName: 'an article of the weekly news',
    item: { type: ITEM_TYPE.WEEKLY_NEWS, resourceType: WEEKLY_NEWS_TYPE.ARTICLE },
    route: `ImageAndTextDetails?articleId=${ITEM_ID}&currentId=${ITEM_ID}`,
  },
  {
    itemName: 'a lesson of the current training camp',
    item: { type: ITEM_TYPE.CAMP_LESSON },
    route: `ZarvicTrainingDetail?id=${ITEM_ID}&currentId=${ITEM_ID}&trainingId=${CURRENT_CAMP_ID}`,
  },
  {
    itemName: 'a lesson of another training camp',
    item: { type: ITEM_TYPE.CAMP_LESSON, trainingId: 2 },
    route: `ZarvicTrainingDetail?id=${ITEM_ID}&currentId=${ITEM_ID}&trainingId=2`,
  },
  {
    itemName: 'a course that belongs to a learning day',
    item: { type: ITEM_TYPE.SCHEDULED_COURSE, activityId: 3, studentId: 7, scheduleId: 8 },
    // "Couse" is how the app spells the name of this page.
    route:
      `LearnCouseDetail?courseId=${ITEM_ID}&currentId=${ITEM_ID}&audioType=${ITEM_TYPE.SCHEDULED_COURSE}` +
      '&activityId=3&studentId=7&scheduleId=8',
  },
])('a tap on the mini player with $itemName opens $route', ({ item, route }) => {
  player.item = createItem({ id: ITEM_ID, ...item })
  openItemPage()
  expect(getRoutesAboveHome()).toEqual([route])
})

test.each<ItemCase>([
  { itemName: 'a lesson of a practical class', item: { type: ITEM_TYPE.CLASS_LESSON } },
  {
    itemName: 'a video of the weekly news',
    item: { type: ITEM_TYPE.WEEKLY_NEWS, resourceType: WEEKLY_NEWS_TYPE.VIDEO },
  },
])('a tap on the mini player with $itemName opens nothing, because the player knows no page for it', ({ item }) => {
  player.item = createItem({ id: ITEM_ID, ...item })
  openItemPage()
  expect(getRoutesAboveHome()).toEqual([])
})

describe('the mini player on the page of a course', () => {
  beforeEach(() => push(COURSE_PAGE, { courseId: ITEM_ID }))

  /** Taps the mini player of the course page. On a detail page, it passes the type of the item that the page shows. */
  const tapMiniPlayer = () => openItemPage(ITEM_TYPE.COURSE)

  test('a tap on the mini player does nothing if the player has the course of this page', () => {
    player.item = createItem({ id: ITEM_ID, type: ITEM_TYPE.COURSE })
    tapMiniPlayer()
    expect(getRoutesAboveHome()).toEqual([`CourseDetail?courseId=${ITEM_ID}`])
  })

  test('a tap on the mini player replaces the page if the player has another course', () => {
    player.item = createItem({ id: OTHER_ITEM_ID, type: ITEM_TYPE.COURSE })
    tapMiniPlayer()
    expect(getRoutesAboveHome()).toEqual([`CourseDetail?courseId=${OTHER_ITEM_ID}&currentId=${OTHER_ITEM_ID}`])
  })
})

interface ListButtonCase {
  result: string
  type: number
  /** The column that the course belongs to. */
  column: { columnId?: number; writerId?: number }
  /** The pages above the home page after the tap. */
  expectedRoutes: string[]
}

describe('the list button of a detail page', () => {
  test.each<ListButtonCase>([
    {
      result: 'replaces the page with the column of the platform',
      type: ITEM_TYPE.COURSE,
      column: { columnId: COLUMN_ID, writerId: PLATFORM_WRITER_ID },
      expectedRoutes: [`Curriculum?columnId=${COLUMN_ID}`],
    },
    {
      result: 'replaces the page with the column of a teacher',
      type: ITEM_TYPE.LISTED_COURSE,
      column: { columnId: COLUMN_ID, writerId: TEACHER_ID },
      expectedRoutes: [`TeachersList?columnId=${COLUMN_ID}&teacherId=${TEACHER_ID}`],
    },
    {
      result: 'replaces the page with the column of a team',
      type: ITEM_TYPE.TEAM_COURSE,
      column: { columnId: COLUMN_ID },
      expectedRoutes: [`TeamServiceDetails?columnId=${COLUMN_ID}`],
    },
    {
      result: 'leaves the page open if the course has no column',
      type: ITEM_TYPE.COURSE,
      column: { columnId: 0, writerId: PLATFORM_WRITER_ID },
      expectedRoutes: ['CourseDetail'],
    },
    {
      result: 'closes the page if there are no lists of such items',
      type: ITEM_TYPE.INTRODUCTION_OR_RANKED_COURSE,
      column: {},
      expectedRoutes: [],
    },
  ])('the list button $result', async ({ type, column, expectedRoutes }) => {
    await push(COURSE_PAGE)
    returnToList(type, column)
    expect(getRoutesAboveHome()).toEqual(expectedRoutes)
  })

  test('the list button returns to the list from which the user has come', async () => {
    await push(FAVORITES_PAGE)
    await push(COURSE_PAGE)
    returnToList(ITEM_TYPE.COURSE, { columnId: COLUMN_ID, writerId: PLATFORM_WRITER_ID })
    expect(getRoutesAboveHome()).toEqual(['CollectList'])
  })
})
