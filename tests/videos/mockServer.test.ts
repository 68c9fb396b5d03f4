import { expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { createApiClient } from '../support/apiClient'

const idsOf = (page: { videoRecommendPojoList?: Array<{ id?: number }> }) =>
  page.videoRecommendPojoList!.map(({ id }) => id)

test('a handed-over video or comment comes first, and only once', async () => {
  const callApi = createApiClient('guest')
  const videos = idsOf(await callApi('getVideoRecommendList', { videoId: 7009, pageSize: 100 }))
  expect([videos[0], videos.lastIndexOf(7009), videos.includes(0)]).toEqual([7009, 0, true])
  expect(idsOf(await callApi('getVideoRecommendList', { videoId: 6001 }))[0]).toBe(0)

  const page = (pageNumber: number) =>
    callApi('shortVideoCommentList', { videoId: 7001, sortType: 1, commentId: 97007, pageNumber, pageSize: 30 })
  const pages = await Promise.all([page(1), page(2)])
  const comments = pages.flatMap((one) => one.shortVideoCommentList!.map(({ commentId }) => commentId))
  expect([comments[0], comments.lastIndexOf(97007), comments.length]).toEqual([97007, 0, pages[0].commentTotal])
})

test("a class run's favorites and comments stand apart from the feed's", async () => {
  const db = new Database()
  const callApi = createApiClient('customer', db)
  await callApi('addFavorites', { type: 'excellentVideo', id: 7503 })
  await callApi('addFavorites', { type: 'video', id: 7001 })
  expect(idsOf(await callApi('videoCollectionList', { videoType: 3 }))).toEqual([7503])
  expect(idsOf(await callApi('videoCollectionList'))).toEqual([7001])
  expect(idsOf(await callApi('videoCollectionList', { code: 2 }))).toEqual([])

  await callApi('submitLesson', {
    pkId: 7503,
    type: 'excellentVideo',
    content: '好'.repeat(100),
    shortVideoHomework: 1,
  })
  const { shortVideoCommentList: [{ commentId }] = [] } = await callApi('shortVideoCommentList', { videoId: 7503 })
  await expect(callApi('operationPost', { postId: commentId })).rejects.toMatchObject({ msg: '您没有管理权限' })
  await createApiClient('main', db)('operationPost', { postId: commentId })
  expect(await callApi('messageValid', { homeworkId: commentId })).toMatchObject({ homeworkValid: false })
})

test('the search of the home tab finds short videos', async () => {
  const { searchResultList } = await createApiClient('guest')('searchForMain', { searchKey: '先抱抱' })
  expect(searchResultList).toContainEqual(expect.objectContaining({ type: 'video', id: 7003 }))
})
