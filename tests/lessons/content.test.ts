/*
 * Checks that the lesson data of the mock server is consistent with itself: numbers, experts,
 * files, reading order, links and homework. The checks collect the entries that break a rule and
 * compare them with an empty list, so a failure shows the offenders. One `Database` serves the
 * playlist, the home page and the circle, while the lessons come straight from the imported arrays
 * and functions.
 */
import { existsSync } from 'node:fs'
import { expect, test } from 'vitest'
import { getPlaylist } from '../../server/database/player/playlists'
import {
  categories,
  columns,
  experts,
  homePage,
  html,
  neighbours,
  news,
  offered,
  pieceOf,
  pieces,
  type Kind,
} from '../../server/database/lessons/content'
import { circle } from '../../server/database/circle/posts'
import { Database } from '../../server/core/database'
import '../../server/homework/homework.endpoints' // brings the homework into the circle
import { parseRoute } from '@/navigation/route'

const db = new Database()

test('no number is given twice, and every piece has its expert, category and recordings', () => {
  expect(new Set(pieces.map(({ id }) => id)).size).toBe(pieces.length)
  // An expert has to be the same object as in `experts`, while a category is matched by its
  // number. Pieces without a recording pass, and file paths are resolved from the directory in
  // which the tests run.
  const broken = pieces.filter(
    ({ expert, category, path, video }) =>
      !experts.includes(expert) ||
      !categories.some(({ id }) => id === category) ||
      [path, video?.path].some((one) => one && !existsSync(`server${one}`)),
  )
  expect(broken).toEqual([])
  expect(columns.filter(({ expert }) => !experts.some(({ id }) => id === expert))).toEqual([])
})

test.each(columns.map(({ id, name }) => [name, id]))(
  '"%s" can be read from the first course to the last and back',
  (_, id) => {
    const ids = offered('course', id).map((one) => one.id)
    // Follows one direction until there is no neighbour. A loop between courses would keep this
    // running, so the test would hang instead of failing.
    const walk = (from: number, way: 'pre' | 'next') => {
      const seen: number[] = []
      for (let at: number | undefined = from; at; at = neighbours(pieceOf('course', at)!)[way]) seen.push(at)
      return seen
    }
    expect(walk(ids[0], 'next')).toEqual(ids)
    expect(walk(ids.at(-1)!, 'pre')).toEqual([...ids].reverse())
  },
)

test('a course off the shelf has no neighbours and is played by nobody', () => {
  const gone = pieces.find(({ onShelf }) => !onShelf)!
  expect(neighbours(gone)).toEqual({})
  expect(getPlaylist(1, { db, fields: { id: '2061' } }).map(({ id }) => id)).toEqual([2061, 2062, 2063, 2064, 2065])
  expect(news().some(({ id }) => id === gone.id)).toBe(false)
})

test('links in texts, banners, pop-ups and sections lead to what there is', () => {
  const { banners, popups, sections } = homePage(db)
  const byKey: Record<string, Kind> = {
    courseId: 'course',
    articleId: 'article',
    publicLectureId: 'publicLecture',
    videoId: 'video',
  }
  const links = [
    ...pieces.flatMap(({ text }) => [...text.matchAll(/\]\((.+?)\)/g)].map(([, link]) => link)),
    ...banners.map((one) => one.bannerCustomPath),
    ...popups.map((one) => one.jumpUrl),
  ]
  // Turns a link into pairs of kind and number: `courseId=2002&teacher=1` gives `['course',
  // '2002']`, because `teacher` isn't in `byKey`. Entries without a link count as an empty one.
  const wanted = links
    .flatMap((link = '') => Object.entries(parseRoute(link).query))
    .flatMap(([key, id]) => (byKey[key] ? [[byKey[key], id] as const] : []))
  const shown = sections
    .flatMap(({ type, ids = [] }) =>
      ids.map(
        (id) =>
          [({ 1: 'course', 4: 'video', 5: 'article', 7: 'publicLecture' } as Record<number, Kind>)[type], id] as const,
      ),
    )
    .filter(([kind]) => kind)
  // Without this, the next check would also pass if no links were found in the texts, banners and
  // pop-ups.
  expect(wanted.length).toBeGreaterThan(5)
  // Catches both pieces that don't exist and pieces that are off the shelf.
  expect([...wanted, ...shown].filter(([kind, id]) => !pieceOf(kind, id)?.onShelf)).toEqual([])
})

test('homework stands under its course in the circle', () => {
  const posts = circle(db).posts
  const mine = posts.filter(({ postId, isVideoComment }) => postId > 90_000 && postId < 100_000 && !isVideoComment)
  expect(mine).not.toEqual([])
  expect(mine.filter(({ about }) => pieceOf('course', about?.id)?.title !== about?.name)).toEqual([])
  // Covers all posts, so homework must not take the number of another post either.
  expect(new Set(posts.map(({ postId }) => postId)).size).toBe(posts.length)
})

test("the editors' notation becomes HTML", () => {
  // A list ends where the other kind of list begins. The host is put before the image path, but
  // the link stays relative.
  expect(html('\n## 题\n- **一**\n- 二\n1. 三\n![sleep-1]\n看[这里](/pages/a?id=1)。', 'http://host')).toBe(
    '<h3>题</h3><ul><li><strong>一</strong></li><li>二</li></ul><ol><li>三</li></ol><p><img src="http://host/static/cover/sleep-1.png" alt=""></p><p>看<a href="/pages/a?id=1">这里</a>。</p>',
  )
})
