import { expect, test } from 'vitest'
import { COMMENT_SORT, CLASS_HIGHLIGHTS_VIDEO_TYPE, UNAVAILABLE_VIDEO_ID } from '@/apis/records/videos'
import { Database } from '../../server/core/database'
import { createApiClient } from '../support/apiClient'

const VIDEO_ID = 7001
const HIGHLIGHT_ID = 7503

const getVideoIds = (page: { videoRecommendPojoList?: Array<{ id?: number }> }) =>
  page.videoRecommendPojoList!.map(({ id }) => id)

test('the recommended videos start with the requested one, and contain it once', async () => {
  const REQUESTED_ID = 7009
  const callApi = createApiClient('guest')
  const ids = getVideoIds(await callApi('getVideoRecommendList', { videoId: REQUESTED_ID, pageSize: 100 }))
  expect(ids[0]).toBe(REQUESTED_ID)
  expect(ids.filter((id) => id === REQUESTED_ID)).toHaveLength(1)
})

test('the recommended videos contain one that is no longer available', async () => {
  const ids = getVideoIds(await createApiClient('guest')('getVideoRecommendList', { videoId: 7009, pageSize: 100 }))
  expect(ids).toContain(UNAVAILABLE_VIDEO_ID)
})

test('a requested video that does not exist is listed as unavailable', async () => {
  const ids = getVideoIds(await createApiClient('guest')('getVideoRecommendList', { videoId: 6001 }))
  expect(ids[0]).toBe(UNAVAILABLE_VIDEO_ID)
})

test('the comments start with the requested one, and no page repeats it', async () => {
  const REQUESTED_ID = 97_007
  const callApi = createApiClient('guest')
  const loadPage = (pageNumber: number) =>
    callApi('shortVideoCommentList', {
      videoId: VIDEO_ID,
      sortType: COMMENT_SORT.MOST_LIKES,
      commentId: REQUESTED_ID,
      pageNumber,
      pageSize: 30,
    })
  const pages = [await loadPage(1), await loadPage(2)]
  const ids = pages.flatMap(({ shortVideoCommentList = [] }) => shortVideoCommentList.map(({ commentId }) => commentId))
  expect(ids[0]).toBe(REQUESTED_ID)
  expect(ids.filter((id) => id === REQUESTED_ID)).toHaveLength(1)
  expect(ids).toHaveLength(pages[0].commentTotal!)
})

test('the favorites are filtered by type and category', async () => {
  const callApi = createApiClient('customer')
  await callApi('addFavorites', { type: 'excellentVideo', id: HIGHLIGHT_ID })
  await callApi('addFavorites', { type: 'video', id: VIDEO_ID })
  expect(getVideoIds(await callApi('videoCollectionList', { videoType: CLASS_HIGHLIGHTS_VIDEO_TYPE }))).toEqual([
    HIGHLIGHT_ID,
  ])
  expect(getVideoIds(await callApi('videoCollectionList'))).toEqual([VIDEO_ID])
  const OTHER_CATEGORY = 2
  expect(getVideoIds(await callApi('videoCollectionList', { code: OTHER_CATEGORY }))).toEqual([])
})

test('only a moderator can remove a comment on a highlight', async () => {
  const db = new Database()
  const callApi = createApiClient('customer', db)
  await callApi('submitLesson', {
    pkId: HIGHLIGHT_ID,
    type: 'excellentVideo',
    content: '好'.repeat(100),
    shortVideoHomework: 1,
  })
  const { shortVideoCommentList = [] } = await callApi('shortVideoCommentList', { videoId: HIGHLIGHT_ID })
  const [{ commentId }] = shortVideoCommentList
  await expect(callApi('operationPost', { postId: commentId })).rejects.toMatchObject({ msg: '您没有管理权限' })

  await createApiClient('main', db)('operationPost', { postId: commentId })
  expect(await callApi('messageValid', { homeworkId: commentId })).toMatchObject({ homeworkValid: false })
})

test('the search of the home tab finds short videos', async () => {
  const { searchResultList } = await createApiClient('guest')('searchForMain', { searchKey: '先抱抱' })
  expect(searchResultList).toContainEqual(expect.objectContaining({ type: 'video', id: 7003 }))
})
