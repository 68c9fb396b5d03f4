import { existsSync } from 'node:fs'
import { expect, test } from 'vitest'
import { parseRoute } from '@/navigation/route'
import { ITEM_TYPE } from '@/apis/records/player'
import { SECTION_TYPE } from '@/apis/records/home'
import { Database } from '../../server/core/database'
import type { Post } from '../../server/database/circle/post'
import { getCircle } from '../../server/database/circle/posts'
import { getHomePage } from '../../server/database/home/homePage'
import { categories } from '../../server/database/lessons/categories'
import { columns } from '../../server/database/lessons/columns'
import { experts } from '../../server/database/lessons/experts'
import type { LessonKind } from '../../server/database/lessons/lesson'
import { findLesson, findNeighbors, getCatalogueLessons, lessons } from '../../server/database/lessons/lessons'
import { getWeeklyNews } from '../../server/database/lessons/weeklyNews'
import { getPlaylist } from '../../server/database/player/playlists'
import { HOMEWORK_TARGETS } from '../../server/homework/homeworkTargets'
import '../../server/homework/homework.endpoints' // adds the seed homework to the circle

/** Tests that the seed data of lessons is consistent. Mistakes there would otherwise only show on single pages. */

const db = new Database()

test('ids of lessons are unique across all kinds', () => {
  const ids = lessons.map(({ id }) => id)
  expect(new Set(ids).size).toBe(ids.length)
})

test('every lesson has an expert and a category', () => {
  const categoryIds = categories.map(({ id }) => id)
  const incomplete = lessons.filter(
    ({ expert, categoryId }) => !experts.includes(expert) || !categoryIds.includes(categoryId),
  )
  expect(incomplete).toEqual([])
})

test('every column has an expert', () => {
  const expertIds: number[] = experts.map(({ id }) => id)
  expect(columns.filter(({ expertId }) => !expertIds.includes(expertId))).toEqual([])
})

test('all recordings exist', () => {
  const paths = lessons.flatMap(({ path, video }) => [path, video?.path ?? '']).filter(Boolean)
  expect(paths.length).toBeGreaterThan(0)
  expect(paths.filter((path) => !existsSync(`server${path}`))).toEqual([])
})

test.each(columns.map(({ id, name }) => ({ id, name })))(
  'the buttons for the next and the previous lesson lead through all courses of "$name"',
  ({ id: columnId }) => {
    const courseIds = getCatalogueLessons('course', columnId).map(({ id }) => id)
    const collectLinkedIds = (firstId: number, direction: 'previousId' | 'nextId') => {
      const visitedIds: number[] = []
      let id: number | undefined = firstId
      while (id) {
        visitedIds.push(id)
        id = findNeighbors(findLesson('course', id)!)[direction]
      }
      return visitedIds
    }
    expect(collectLinkedIds(courseIds[0], 'nextId')).toEqual(courseIds)
    expect(collectLinkedIds(courseIds.at(-1)!, 'previousId')).toEqual([...courseIds].reverse())
  },
)

test('withdrawn lessons have no neighbors, and are missing in the playlist and the news', () => {
  const withdrawnCourse = lessons.find(({ kind, isPublished }) => kind === 'course' && !isPublished)!
  const firstCourse = getCatalogueLessons('course', withdrawnCourse.columnId)[0]
  const playlist = getPlaylist(ITEM_TYPE.COURSE, { db, fields: { id: String(firstCourse.id) } })

  expect(findNeighbors(withdrawnCourse)).toEqual({})
  expect(playlist.map(({ id }) => id)).toEqual([2061, 2062, 2063, 2064, 2065])
  expect(getWeeklyNews().map(({ id }) => id)).not.toContain(withdrawnCourse.id)
})

const KIND_BY_QUERY_KEY: Record<string, LessonKind> = {
  courseId: 'course',
  articleId: 'article',
  publicLectureId: 'publicLecture',
  videoId: 'video',
}

test('links in texts, banners and pop-ups lead to published lessons', () => {
  const { banners, popups } = getHomePage(db)
  const links = [
    ...lessons.flatMap(({ text }) => [...text.matchAll(/\]\((.+?)\)/g)].map(([, link]) => link)),
    ...banners.map(({ bannerCustomPath }) => bannerCustomPath ?? ''),
    ...popups.map(({ jumpUrl }) => jumpUrl ?? ''),
  ]
  const targets = links
    .flatMap((link) => Object.entries(parseRoute(link).query))
    .filter(([key]) => key in KIND_BY_QUERY_KEY)
    .map(([key, id]) => ({ kind: KIND_BY_QUERY_KEY[key], id }))
  expect(targets.length).toBeGreaterThan(5)
  expect(targets.filter(({ kind, id }) => !findLesson(kind, id)?.isPublished)).toEqual([])
})

const KIND_BY_SECTION: Partial<Record<number, LessonKind>> = {
  [SECTION_TYPE.COURSES]: 'course',
  [SECTION_TYPE.VIDEOS]: 'video',
  [SECTION_TYPE.ARTICLES]: 'article',
  [SECTION_TYPE.LECTURES]: 'publicLecture',
}

test('the sections of the home tab contain only published lessons', () => {
  const items = getHomePage(db).sections.flatMap(({ type, ids = [] }) => {
    const kind = KIND_BY_SECTION[type]
    return kind ? ids.map((id) => ({ kind, id })) : []
  })
  expect(items.length).toBeGreaterThan(0)
  expect(items.filter(({ kind, id }) => !findLesson(kind, id)?.isPublished)).toEqual([])
})

test('no homework is older than its lesson', () => {
  const targets = Object.values(HOMEWORK_TARGETS)
  const isTooOld = ({ topic, writtenAt, isVideoComment }: Post) => {
    if (!topic?.lessonType || isVideoComment) return false
    const lesson = targets.find(({ lessonType }) => lessonType === topic.lessonType)?.findById(topic.id)
    return lesson !== undefined && writtenAt < lesson.publishedAt
  }
  expect(getCircle(db).posts.filter(isTooOld)).toEqual([])
})

test('the homework under a course names this course', () => {
  const isCourseHomework = (postId: number) => postId > 90_000 && postId < 100_000
  const homework = getCircle(db).posts.filter(
    ({ postId, isVideoComment }) => isCourseHomework(postId) && !isVideoComment,
  )
  expect(homework).not.toEqual([])
  expect(homework.filter(({ topic }) => findLesson('course', topic?.id)?.title !== topic?.name)).toEqual([])
})

test('ids of posts are unique', () => {
  const postIds = getCircle(db).posts.map(({ postId }) => postId)
  expect(new Set(postIds).size).toBe(postIds.length)
})
