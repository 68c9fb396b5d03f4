/** How the mock server lists short videos and their comments. */

import { expect, test } from 'vitest'
import {
  COMMENT_SORT,
  CLASS_HIGHLIGHTS_VIDEO_TYPE,
  UNAVAILABLE_VIDEO_ID,
  type ShortVideoCommentPage,
  type ShortVideoPage,
} from '@/apis/records/videos'
import { Database } from '../../server/core/database'
import { findShortVideo } from '../../server/database/videos/shortVideos'
import { createApiClient } from '../support/apiClient'

/** A video with more than 30 comments. */
const VIDEO_ID = 7001
const HIGHLIGHT_ID = 7503

const getVideoIds = (page: ShortVideoPage) => page.videoRecommendPojoList!.map(({ id }) => id)
const getCommentIds = (page: ShortVideoCommentPage) => page.shortVideoCommentList!.map(({ commentId }) => commentId)

test('the recommended videos start with the requested one, and contain it once', async () => {
  const REQUESTED_ID = 7009
  const callApi = createApiClient('guest')
  const ids = getVideoIds(await callApi('getVideoRecommendList', { videoId: REQUESTED_ID, pageSize: 100 }))
  expect(ids[0]).toBe(REQUESTED_ID)
  expect(ids.filter((id) => id === REQUESTED_ID)).toHaveLength(1)
})

test('the recommended videos contain an unavailable one, so that developers see how the app shows it', async () => {
  const callApi = createApiClient('guest')
  const ids = getVideoIds(await callApi('getVideoRecommendList', { pageSize: 100 }))
  expect(ids).toContain(UNAVAILABLE_VIDEO_ID)
})

test('a requested video that does not exist is listed as unavailable', async () => {
  const MISSING_ID = 9999
  const callApi = createApiClient('guest')
  const ids = getVideoIds(await callApi('getVideoRecommendList', { videoId: MISSING_ID }))
  expect(ids[0]).toBe(UNAVAILABLE_VIDEO_ID)
})

test('the comments start with the requested one, and no page repeats it', async () => {
  const callApi = createApiClient('guest')
  const loadPage = (pageNumber: number, requestedId?: number) =>
    callApi('shortVideoCommentList', {
      videoId: VIDEO_ID,
      sortType: COMMENT_SORT.MOST_LIKES,
      commentId: requestedId,
      pageNumber,
      pageSize: 30,
    })
  // If the app doesn't ask for this comment, it is on the second page.
  const [requestedId] = getCommentIds(await loadPage(2))
  const pages = [await loadPage(1, requestedId), await loadPage(2, requestedId)] // The video has no third page.
  const ids = pages.flatMap(getCommentIds)
  expect(ids[0]).toBe(requestedId)
  expect(ids.filter((id) => id === requestedId)).toHaveLength(1)
  expect(ids).toHaveLength(pages[0].commentTotal!)
})

test('the favorites are filtered by type and category', async () => {
  const callApi = createApiClient('customer')
  await callApi('addFavorites', { type: 'excellentVideo', id: HIGHLIGHT_ID })
  await callApi('addFavorites', { type: 'video', id: VIDEO_ID })
  const loadIds = async (filter = {}) => getVideoIds(await callApi('videoCollectionList', filter))

  expect(await loadIds({ videoType: CLASS_HIGHLIGHTS_VIDEO_TYPE })).toEqual([HIGHLIGHT_ID])
  // Without a type, the list contains all videos except highlights.
  expect(await loadIds()).toEqual([VIDEO_ID])
  const { category } = findShortVideo(VIDEO_ID)!
  expect(await loadIds({ code: category })).toEqual([VIDEO_ID])
  const otherCategory = category + 1
  expect(await loadIds({ code: otherCategory })).toEqual([])
})

test('only a moderator can hide a comment on a highlight', async () => {
  const db = new Database()
  const callApi = createApiClient('customer', db)
  await callApi('submitLesson', {
    pkId: HIGHLIGHT_ID,
    type: 'excellentVideo',
    content: '好'.repeat(100), // Long enough for a comment.
    shortVideoHomework: 1, // Says that `pkId` is the id of a short video.
  })
  const { shortVideoCommentList = [] } = await callApi('shortVideoCommentList', { videoId: HIGHLIGHT_ID })
  const [{ commentId }] = shortVideoCommentList
  // The server stores the comment as a post in the forum for homework. `operationPost` hides a post from everybody.
  await expect(callApi('operationPost', { postId: commentId })).rejects.toMatchObject({ msg: '您没有管理权限' })

  const callApiAsModerator = createApiClient('main', db)
  await callApiAsModerator('operationPost', { postId: commentId })
  // `messageValid` says whether the comment still exists.
  expect(await callApi('messageValid', { homeworkId: commentId })).toMatchObject({ homeworkValid: false })
})

test('the search of the home tab finds short videos', async () => {
  const { title } = findShortVideo(VIDEO_ID)!
  const callApi = createApiClient('guest')
  const { searchResultList } = await callApi('searchForMain', { searchKey: title })
  expect(searchResultList).toContainEqual(expect.objectContaining({ type: 'video', id: VIDEO_ID }))
})
