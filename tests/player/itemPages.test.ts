import { beforeEach, describe, expect, test } from 'vitest'
import { ITEM_TYPE, type ItemParents } from '@/apis/records/player'
import { openItemPage, openListPage } from '@/components/player/itemPages'
import { getOpenPages, push, relaunch } from '@/navigation'
import type { Item } from '@/store/player'
import { currentCampId } from '@/store/currentClass'
import { createItem, player } from '@/store/player/state'

/** The pages that the mini player and the button "list" of a detail page open. */

const HOME_PAGE = 'pages/index/Index'
const COURSE_PAGE = 'pages/home/courseDetail/CourseDetail'
const FAVORITES_PAGE = 'pages/profile/collectList/CollectList'

const CURRENT_CAMP = 6
const NEWS_ARTICLE = 5
const NEWS_VIDEO = 4
const PLATFORM = 1
const TEACHER = 4

/** The routes of all pages above the home page, such as "CourseDetail?courseId=5". */
function getRoutes() {
  const [, ...pages] = getOpenPages()
  return pages.map(({ path, query }) => {
    const params = new URLSearchParams(query as Record<string, string>).toString()
    const name = path.split('/').at(-1)
    return params ? `${name}?${params}` : name
  })
}

beforeEach(async () => {
  currentCampId.set(String(CURRENT_CAMP))
  await relaunch(HOME_PAGE)
})

interface DetailPage {
  title: string
  fields: Partial<Item> & { type: number }
  route: string
}

test.each<DetailPage>([
  { title: 'a course', fields: { type: ITEM_TYPE.COURSE }, route: 'CourseDetail?courseId=5&currentId=5' },
  {
    title: 'an audio lesson of the favorites',
    fields: { type: ITEM_TYPE.FAVORITE_AUDIO },
    route: 'audioDetail?audioId=5&typeId=7&currentId=5',
  },
  {
    title: 'an article of the weekly news',
    fields: { type: ITEM_TYPE.WEEKLY_NEWS, resourceType: NEWS_ARTICLE },
    route: 'ImageAndTextDetails?articleId=5&currentId=5',
  },
  {
    title: 'a lesson of the current training camp',
    fields: { type: ITEM_TYPE.CAMP_LESSON },
    route: `ZarvicTrainingDetail?id=5&currentId=5&trainingId=${CURRENT_CAMP}`,
  },
  {
    title: 'a lesson of another training camp',
    fields: { type: ITEM_TYPE.CAMP_LESSON, trainingId: 2 },
    route: 'ZarvicTrainingDetail?id=5&currentId=5&trainingId=2',
  },
  {
    title: 'a course that belongs to a learning day',
    fields: { type: ITEM_TYPE.SCHEDULED_COURSE, activityId: 3, studentId: 7, scheduleId: 8 },
    route: 'LearnCouseDetail?courseId=5&currentId=5&audioType=12&activityId=3&studentId=7&scheduleId=8',
  },
])('a tap on the mini player with $title opens $route', ({ fields, route }) => {
  player.item = createItem({ id: 5, ...fields })
  openItemPage()
  expect(getRoutes()).toEqual([route])
})

test.each([
  { title: 'a lesson of the branded programme', fields: { type: ITEM_TYPE.CLASS_LESSON } },
  { title: 'a video of the weekly news', fields: { type: ITEM_TYPE.WEEKLY_NEWS, resourceType: NEWS_VIDEO } },
])('a tap on the mini player with $title opens nothing', ({ fields }) => {
  player.item = createItem({ id: 5, ...fields })
  openItemPage()
  expect(getRoutes()).toEqual([])
})

describe('on the page of a course, a tap on the mini player', () => {
  beforeEach(() => push(COURSE_PAGE, { courseId: 5 }))

  test('does nothing if the player has the same course', () => {
    player.item = createItem({ id: 5, type: ITEM_TYPE.COURSE })
    openItemPage(ITEM_TYPE.COURSE)
    expect(getRoutes()).toEqual(['CourseDetail?courseId=5'])
  })

  test('replaces the page if the player has another course', () => {
    player.item = createItem({ id: 6, type: ITEM_TYPE.COURSE })
    openItemPage(ITEM_TYPE.COURSE)
    expect(getRoutes()).toEqual(['CourseDetail?courseId=6&currentId=6'])
  })
})

describe('the list button of a detail page', () => {
  test.each<{ title: string; type: number; belonging: ItemParents; routes: string[] }>([
    {
      title: 'replaces it by the column of the platform',
      type: ITEM_TYPE.COURSE,
      belonging: { columnId: 11, writerId: PLATFORM },
      routes: ['Curriculum?columnId=11'],
    },
    {
      title: 'replaces it by the column of a teacher',
      type: ITEM_TYPE.LISTED_COURSE,
      belonging: { columnId: 11, writerId: TEACHER },
      routes: ['TeachersList?columnId=11&teacherId=4'],
    },
    {
      title: 'replaces it by the column of a team',
      type: ITEM_TYPE.TEAM_COURSE,
      belonging: { columnId: 11 },
      routes: ['TeamServiceDetails?columnId=11'],
    },
    {
      title: 'keeps it open if the course has no column',
      type: ITEM_TYPE.COURSE,
      belonging: { columnId: 0, writerId: PLATFORM },
      routes: ['CourseDetail'],
    },
    {
      title: 'closes it if the item belongs to no list',
      type: ITEM_TYPE.INTRODUCTION_OR_RANKED_COURSE,
      belonging: {},
      routes: [],
    },
  ])('$title', async ({ type, belonging, routes }) => {
    await push(COURSE_PAGE)
    openListPage(type, belonging)
    expect(getRoutes()).toEqual(routes)
  })

  test('returns to the list from which the user has come', async () => {
    await push(FAVORITES_PAGE)
    await push(COURSE_PAGE)
    openListPage(ITEM_TYPE.COURSE, { columnId: 11, writerId: PLATFORM })
    expect(getRoutes()).toEqual(['CollectList'])
  })
})
