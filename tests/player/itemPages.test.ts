import { beforeEach, expect, it } from 'vitest'
import { openItemPage, openListPage } from '@/components/player/itemPages'
import { getOpenPages, push, relaunch } from '@/navigation'
import { storage } from '@/platform/storage'
import { createItem, player, type Item } from '@/store/player/state'

const COURSE = 'pages/home/courseDetail/CourseDetail'
const LEARN = 'pages/practicalUser/learnCouseDetail/LearnCouseDetail'
const where = () => getOpenPages().map(({ path, query }) => [path.split('/').pop(), query])
const home = ['Index', {}]

beforeEach(async () => {
  storage.set('zarvicTrainingId', '6')
  await relaunch('pages/index/Index')
})

it.each<[string, Partial<Item> & { type: number }, unknown]>([
  ['a course', { type: 1 }, ['CourseDetail', { courseId: '5', currentId: '5' }]],
  ['a favourite', { type: 7 }, ['audioDetail', { audioId: '5', typeId: '7', currentId: '5' }]],
  [
    'an article of the news',
    { type: 29, resourceType: 5 },
    ['ImageAndTextDetails', { articleId: '5', currentId: '5' }],
  ],
  ['a course of a camp', { type: 14 }, ['ZarvicTrainingDetail', { id: '5', currentId: '5', trainingId: '6' }]],
  [
    'a course of an earlier camp',
    { type: 14, trainingId: 2 },
    ['ZarvicTrainingDetail', { id: '5', currentId: '5', trainingId: '2' }],
  ],
  [
    'a class with a schedule',
    { type: 12, activityId: 3, studentId: 7, scheduleId: 8 },
    [
      LEARN.split('/').pop(),
      { courseId: '5', currentId: '5', audioType: '12', activityId: '3', studentId: '7', scheduleId: '8' },
    ],
  ],
  ['a content of the programme', { type: 11 }, undefined],
  ['a film of the news', { type: 29, resourceType: 4 }, undefined],
])('the mini player opens %s', (_, fields, page) => {
  player.item = createItem({ id: 5, ...fields })
  openItemPage()
  expect(where()).toEqual(page ? [home, page] : [home])
})

it('stays on the page of its item, and takes the place of another of the same kind', async () => {
  player.item = createItem({ id: 5, type: 1 })
  await push(COURSE, { courseId: 5 })
  openItemPage(1)
  expect(where()).toEqual([home, ['CourseDetail', { courseId: '5' }]])
  player.item = createItem({ id: 6, type: 1 })
  openItemPage(1)
  expect(where()).toEqual([home, ['CourseDetail', { courseId: '6', currentId: '6' }]])
})

it.each<[string, number, object, unknown[]]>([
  ['a column', 1, { columnId: 11, writerId: 1 }, [home, ['Curriculum', { columnId: '11' }]]],
  ['a teacher', 19, { columnId: 11, writerId: 4 }, [home, ['TeachersList', { columnId: '11', teacherId: '4' }]]],
  ['no column', 1, { columnId: 0, writerId: 1 }, [home, ['CourseDetail', {}]]],
  ['a team', 16, { columnId: 11 }, [home, ['TeamServiceDetails', { columnId: '11' }]]],
  ['nothing it knows', 20, {}, [home]],
])('the list button leads to the list of %s', async (_, type, info, pagesNow) => {
  await push(COURSE)
  openListPage(type, info)
  expect(where()).toEqual(pagesNow)
})

it('the list button goes back to the list that the user came from', async () => {
  await push('pages/profile/collectList/CollectList')
  await push(COURSE)
  openListPage(1, { columnId: 11, writerId: 1 })
  expect(where()).toEqual([home, ['CollectList', {}]])
})
