/** Tests that the seed data of lessons is consistent. Without these tests, mistakes would only show on single pages. */

import { existsSync } from 'node:fs'
import { describe, expect, test } from 'vitest'
import { parseRoute } from '@/navigation/route'
import { ITEM_TYPE } from '@/apis/records/player'
import { SECTION_TYPE } from '@/apis/records/home'
import { Database } from '../../server/core/database'
import type { Post } from '../../server/database/circle/post'
import { getAllPosts, getPost } from '../../server/database/circle/posts'
import { getHomePage } from '../../server/database/home/homePage'
import { categories } from '../../server/database/lessons/categories'
import { columns } from '../../server/database/lessons/columns'
import { experts } from '../../server/database/lessons/experts'
import type { LessonKind } from '../../server/database/lessons/lesson'
import { findLesson, findNeighbors, getListedLessons, lessons } from '../../server/database/lessons/lessons'
import { getWeeklyNews } from '../../server/database/lessons/weeklyNews'
import { getPlaylist } from '../../server/database/player/playlists'
import { columnHomework } from '../../server/homework/columnHomework'
import { LESSON_SOURCES } from '../../server/homework/lessonSources'
import '../../server/homework/homework.endpoints' // adds the seed homework to the circle

/**
 * The tests below share this database, so a test that changed it would affect the ones after it.
 */
const db = new Database()

test('ids of lessons are unique across all kinds', () => {
  const ids = lessons.map(({ id }) => id)
  // A `Set` keeps one copy of each id. The ids 1, 2 and 2 would give a size of 2 against a length
  // of 3.
  expect(new Set(ids).size).toBe(ids.length)
})

test('every lesson has an expert and a category', () => {
  const categoryIds = categories.map(({ id }) => id)
  // The expert is compared by identity: a lesson must refer to the very object in `experts`, and a
  // copy with equal fields would count as missing. The category is compared by its id.
  const incomplete = lessons.filter(
    ({ expert, categoryId }) => !experts.includes(expert) || !categoryIds.includes(categoryId),
  )
  expect(incomplete).toEqual([])
})

test('every column has an expert', () => {
  // With `number` as the element type, `includes` accepts any numeric id, even if the ids of the
  // experts have narrower types.
  const expertIds: number[] = experts.map(({ id }) => id)
  const columnsWithoutExpert = columns.filter(({ expertId }) => !expertIds.includes(expertId))
  expect(columnsWithoutExpert).toEqual([])
})

test('the files of all recordings exist', () => {
  // A lesson may lack a sound file, a video or both. Each gap shows up as `undefined` and is
  // dropped, so only recordings that a lesson names are looked up.
  const paths = lessons.flatMap(({ audioPath, video }) => [audioPath, video?.path]).filter((path) => path !== undefined)
  // The paths must start with a slash, because they are appended directly to `server`. The result
  // is relative, so the tests have to run in the directory that contains `server`.
  const missingPaths = paths.filter((path) => !existsSync(`server${path}`))
  // Without this check, the test would also pass if no path had been collected at all.
  expect(paths.length).toBeGreaterThan(0)
  expect(missingPaths).toEqual([])
})

/** Returns the ids of the courses that the user sees by tapping "next" or "previous" again and again. */
function followNeighbors(firstId: number, direction: 'previousId' | 'nextId'): number[] {
  const visitedIds: number[] = []
  // A missing neighbor makes `id` undefined, which ends the loop. If `firstId` is undefined
  // itself, the result is an empty list.
  let id: number | undefined = firstId
  // The second condition ends a circle, which would be a mistake in the seed data.
  while (id && !visitedIds.includes(id)) {
    // The id is stored before the next step, so the result starts with `firstId`. A circle from 1
    // to 2 and back to 1 gives [1, 2].
    visitedIds.push(id)
    // The `!` checks nothing at run time. Each id that is followed has to belong to a course that
    // `findLesson` knows.
    id = findNeighbors(findLesson('course', id)!)[direction]
  }
  return visitedIds
}

// Each column gets a test of its own, so a failure names the column whose chain is broken.
test.each(columns.map(({ id, name }) => ({ columnId: id, name })))(
  'the previous and next lessons lead through all courses of "$name"',
  ({ columnId }) => {
    const courseIds = getListedLessons('course', columnId).map(({ id }) => id)
    // The order counts as well as the ids. For a column without listed courses, both sides are
    // empty lists, and the test passes.
    expect(followNeighbors(courseIds[0], 'nextId')).toEqual(courseIds)
    // `reverse` works in place, so it gets a copy and `courseIds` keeps its order.
    expect(followNeighbors(courseIds.at(-1)!, 'previousId')).toEqual([...courseIds].reverse())
  },
)

describe('withdrawn courses', () => {
  // The seed data must contain at least one unpublished course, because all tests in this group
  // depend on it.
  const withdrawnCourse = lessons.find(({ kind, isPublished }) => kind === 'course' && !isPublished)!

  test('a withdrawn course has no neighbors', () => {
    expect(findNeighbors(withdrawnCourse)).toEqual({})
  })

  test('a withdrawn course is missing in the playlist of its column', () => {
    const publishedCourses = lessons.filter(
      ({ kind, columnId, isPublished }) => kind === 'course' && columnId === withdrawnCourse.columnId && isPublished,
    )
    // The playlist is requested through a published course of the same column, so that column
    // needs at least one. The id is sent as text, like a field of a request.
    const playlist = getPlaylist(ITEM_TYPE.COURSE, { db, fields: { id: String(publishedCourses[0].id) } })
    expect(playlist.map(({ id }) => id)).toEqual(publishedCourses.map(({ id }) => id))
  })

  test('a withdrawn course is missing in the news', () => {
    // Comparing bare ids is enough here, because ids are unique across all kinds of lessons, as
    // the first test checks.
    expect(getWeeklyNews().map(({ id }) => id)).not.toContain(withdrawnCourse.id)
  })
})

/** In links to a lesson, the name of the parameter for its id tells its kind. */
const KIND_BY_QUERY_KEY: Record<string, LessonKind> = {
  courseId: 'course',
  articleId: 'article',
  publicLectureId: 'publicLecture',
  videoId: 'video',
  audioId: 'audio',
}

/**
 * The lazy group ends at the first closing parenthesis: `[a](/x?courseId=3)` gives
 * `/x?courseId=3`. `matchAll` throws an error without the `g` flag.
 */
const MARKDOWN_LINK = /\]\((.+?)\)/g
/**
 * The first element of a match is the whole match, so it is skipped and only the captured link is
 * kept.
 */
const getTextLinks = (text: string) => [...text.matchAll(MARKDOWN_LINK)].map(([, link]) => link)

/** Returns the lesson to which a link leads, or `undefined` for other links. */
function getLinkedLesson(link: string) {
  const params = Object.entries(parseRoute(link).query)
  const idParam = params.find(([key]) => key in KIND_BY_QUERY_KEY)
  if (!idParam) return undefined
  const [key, id] = idParam
  // The id stays a string, as it was in the link, while `followNeighbors` passes numbers to
  // `findLesson`.
  return { kind: KIND_BY_QUERY_KEY[key], id }
}

test('links in texts, banners and pop-ups lead to published lessons', () => {
  const { banners, popups } = getHomePage(db)
  const links = [
    ...lessons.flatMap(({ text }) => getTextLinks(text)),
    ...banners.map(({ bannerCustomPath }) => bannerCustomPath ?? ''),
    ...popups.map(({ jumpUrl }) => jumpUrl ?? ''),
  ]
  const linkedLessons = links.map(getLinkedLesson).filter((lesson) => lesson !== undefined)
  // A lesson that can't be found yields `undefined` and thus counts as unpublished, so links to
  // ids that don't exist fail the test too.
  const unpublishedLessons = linkedLessons.filter(({ kind, id }) => !findLesson(kind, id)?.isPublished)
  expect(linkedLessons.length).toBeGreaterThan(0)
  expect(unpublishedLessons).toEqual([])
})

/**
 * Sections of other types have no entry here, and the test below skips them.
 */
const KIND_BY_SECTION: Partial<Record<number, LessonKind>> = {
  [SECTION_TYPE.COURSES]: 'course',
  [SECTION_TYPE.VIDEOS]: 'video',
  [SECTION_TYPE.ARTICLES]: 'article',
  [SECTION_TYPE.LECTURES]: 'publicLecture',
}

test('the sections of the home tab contain only published lessons', () => {
  const listedLessons = getHomePage(db).sections.flatMap(({ type, ids = [] }) => {
    const kind = KIND_BY_SECTION[type]
    return kind ? ids.map((id) => ({ kind, id })) : []
  })
  const unpublishedLessons = listedLessons.filter(({ kind, id }) => !findLesson(kind, id)?.isPublished)
  expect(listedLessons.length).toBeGreaterThan(0)
  expect(unpublishedLessons).toEqual([])
})

test('no homework is older than its lesson', () => {
  const sources = Object.values(LESSON_SOURCES)
  function isTooOld({ topic, writtenAt, isVideoComment }: Post) {
    // The topic of a comment on a short video is that video, which isn't a lesson.
    if (!topic || isVideoComment) return false
    const source = sources.find(({ lessonType }) => lessonType === topic.lessonType)
    const lesson = source?.findById(topic.id)
    // Posts without a matching source or lesson pass. A post written at the very moment of
    // publication isn't too old, because the comparison is strict.
    return lesson !== undefined && writtenAt < lesson.publishedAt
  }
  expect(getAllPosts(db).filter(isTooOld)).toEqual([])
})

test('the homework below a course names this course', () => {
  // Both lists follow the order of `columnHomework`, so the names are compared pair by pair.
  const homework = columnHomework.map(({ postId }) => getPost(db, postId))
  const namedCourses = homework.map(({ topic }) => topic?.name)
  const courses = columnHomework.map(({ courseId }) => findLesson('course', courseId)?.title)
  expect(namedCourses).toEqual(courses)
})

test('ids of posts are unique', () => {
  // These posts include the seed homework that the import of the endpoints adds, so its ids
  // mustn't clash with those of other posts.
  const postIds = getAllPosts(db).map(({ postId }) => postId)
  expect(new Set(postIds).size).toBe(postIds.length)
})
