/** The pages that the mini player and the button "list" of a detail page open. */

import { beforeEach, describe, expect, test } from 'vitest'
import { ITEM_TYPE } from '@/apis/records/player'
import { openItemPage, openListPage } from '@/components/player/itemPages'
import { getOpenPages, push, relaunch } from '@/navigation'
import type { Item } from '@/store/player'
import { currentCampId } from '@/store/currentClass'
import { createItem, player } from '@/store/player/state'

const HOME_PAGE = 'pages/index/Index'
const COURSE_PAGE = 'pages/home/courseDetail/CourseDetail'
const FAVORITES_PAGE = 'pages/profile/collectList/CollectList'

const CURRENT_CAMP_ID = 6
const COLUMN_ID = 11
/** The server's `writerId` for the columns of the platform itself. */
const PLATFORM_WRITER_ID = 1
const TEACHER_ID = 4
/** What an entry of the weekly news contains. */
const RESOURCE_TYPE = { VIDEO: 4, ARTICLE: 5 }

/** The routes of all pages above the home page, such as "CourseDetail?courseId=5". */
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

interface ItemPageCase {
  itemName: string
  /** The item has the id 5. */
  item: Partial<Item> & { type: number }
  /** The page that opens, if any. */
  routes: string[]
}

test.each<ItemPageCase>([
  { itemName: 'a course', item: { type: ITEM_TYPE.COURSE }, routes: ['CourseDetail?courseId=5&currentId=5'] },
  {
    itemName: 'an audio lesson of the favorites',
    item: { type: ITEM_TYPE.FAVORITE_AUDIO },
    routes: [`audioDetail?audioId=5&typeId=${ITEM_TYPE.FAVORITE_AUDIO}&currentId=5`],
  },
  {
    itemName: 'an article of the weekly news',
    item: { type: ITEM_TYPE.WEEKLY_NEWS, resourceType: RESOURCE_TYPE.ARTICLE },
    routes: ['ImageAndTextDetails?articleId=5&currentId=5'],
  },
  {
    itemName: 'a lesson of the current training camp',
    item: { type: ITEM_TYPE.CAMP_LESSON },
    routes: [`ZarvicTrainingDetail?id=5&currentId=5&trainingId=${CURRENT_CAMP_ID}`],
  },
  {
    itemName: 'a lesson of another training camp',
    item: { type: ITEM_TYPE.CAMP_LESSON, trainingId: 2 },
    routes: ['ZarvicTrainingDetail?id=5&currentId=5&trainingId=2'],
  },
  {
    itemName: 'a course that belongs to a learning day',
    item: { type: ITEM_TYPE.SCHEDULED_COURSE, activityId: 3, studentId: 7, scheduleId: 8 },
    // The page's name is misspelled. 12 is `ITEM_TYPE.SCHEDULED_COURSE`.
    routes: ['LearnCouseDetail?courseId=5&currentId=5&audioType=12&activityId=3&studentId=7&scheduleId=8'],
  },
  { itemName: 'a class lesson', item: { type: ITEM_TYPE.CLASS_LESSON }, routes: [] },
  {
    itemName: 'a video of the weekly news',
    item: { type: ITEM_TYPE.WEEKLY_NEWS, resourceType: RESOURCE_TYPE.VIDEO },
    routes: [],
  },
])('a tap on the mini player with $itemName opens $routes', ({ item, routes }) => {
  player.item = createItem({ id: 5, ...item })
  openItemPage()
  expect(getRoutesAboveHome()).toEqual(routes)
})

describe('on the page of a course, a tap on the mini player', () => {
  beforeEach(() => push(COURSE_PAGE, { courseId: 5 }))

  /** The mini player of a detail page passes the type of the item that the page shows. */
  const tapMiniPlayer = () => openItemPage(ITEM_TYPE.COURSE)

  test('does nothing if the player has the same course', () => {
    player.item = createItem({ id: 5, type: ITEM_TYPE.COURSE })
    tapMiniPlayer()
    expect(getRoutesAboveHome()).toEqual(['CourseDetail?courseId=5'])
  })

  test('replaces the page if the player has another course', () => {
    player.item = createItem({ id: 6, type: ITEM_TYPE.COURSE })
    tapMiniPlayer()
    expect(getRoutesAboveHome()).toEqual(['CourseDetail?courseId=6&currentId=6'])
  })
})

describe('the list button of a detail page', () => {
  test.each([
    {
      result: 'replaces the page with the column of the platform',
      type: ITEM_TYPE.COURSE,
      source: { columnId: COLUMN_ID, writerId: PLATFORM_WRITER_ID },
      routes: [`Curriculum?columnId=${COLUMN_ID}`],
    },
    {
      result: 'replaces the page with the column of a teacher',
      type: ITEM_TYPE.LISTED_COURSE,
      source: { columnId: COLUMN_ID, writerId: TEACHER_ID },
      routes: [`TeachersList?columnId=${COLUMN_ID}&teacherId=${TEACHER_ID}`],
    },
    {
      result: 'replaces the page with the column of a team',
      type: ITEM_TYPE.TEAM_COURSE,
      source: { columnId: COLUMN_ID },
      routes: [`TeamServiceDetails?columnId=${COLUMN_ID}`],
    },
    {
      result: 'leaves the page open if the course has no column',
      type: ITEM_TYPE.COURSE,
      source: { columnId: 0, writerId: PLATFORM_WRITER_ID },
      routes: ['CourseDetail'],
    },
    {
      result: 'closes the page if there are no lists of such items',
      type: ITEM_TYPE.INTRODUCTION_OR_RANKED_COURSE,
      source: {},
      routes: [],
    },
  ])('$result', async ({ type, source, routes }) => {
    await push(COURSE_PAGE)
    openListPage(type, source)
    expect(getRoutesAboveHome()).toEqual(routes)
  })

  test('returns to the list from which the user has come', async () => {
    await push(FAVORITES_PAGE)
    await push(COURSE_PAGE)
    openListPage(ITEM_TYPE.COURSE, { columnId: COLUMN_ID, writerId: PLATFORM_WRITER_ID })
    expect(getRoutesAboveHome()).toEqual(['CollectList'])
  })
})
