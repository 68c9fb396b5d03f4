/** How the mock server stores who follows whom, and what it counts for a user's profile. */

import { expect, test } from 'vitest'
import { FOLLOW_STATE } from '@/apis/records/circleUsers'
import { SWITCH } from '@/services/posts/post'
import { addMedalProgress, awardCertificate } from '../../server/database/circle/honors'
import { AUTHOR, createServerWithPost, READER } from './serverFixture'

test('the second page of followed users stays complete after the last user of the first page was unfollowed', async () => {
  const callApi = createServerWithPost().callAs('main')
  /** Instead of a page number, the app sends the id of the last row that it has. */
  const loadRowsAfter = async (lastId?: number) => (await callApi('focusList', { lastId, pageSize: 20 })).focusList!
  const lastRow = (await loadRowsAfter()).at(-1)!
  expect(lastRow.focusState).toBe(FOLLOW_STATE.MUTUAL)
  const secondPage = await loadRowsAfter(lastRow.id)
  expect(secondPage).not.toEqual([])

  const response = await callApi('focusAndCancelUser', { attentionUserId: lastRow.userId, type: SWITCH.OFF })
  expect(response.type, 'only the other user still follows').toBe(FOLLOW_STATE.FOLLOWER)
  expect(response.id).toBe(lastRow.id)
  expect(await loadRowsAfter(lastRow.id)).toEqual(secondPage)
})

test('a like, a follower, a medal and a certificate each add 1 to the numbers in the profile', async () => {
  const { db, postId, getUserId, callAs } = createServerWithPost()
  const authorId = getUserId(AUTHOR)
  const callAsReader = callAs(READER)
  async function loadNumbers() {
    const profile = await callAsReader('learningCircleUserInfo', { searchUserId: authorId })
    const WEEKLY_LIKES = { type: 1, listType: 1 }
    const { likeList } = await callAsReader('newLearningCircleRankList', WEEKLY_LIKES)
    const rankRow = likeList!.find(({ userId }) => userId === authorId)!
    return {
      likes: profile.postPraiseNum!,
      followers: profile.attentionMyNum!,
      certificates: profile.honorNum!,
      medals: profile.medalImgNum!,
      likesInRanking: Number(rankRow.quantity),
    }
  }
  const before = await loadNumbers()
  await callAsReader('postLike', { postId, isPraise: SWITCH.ON })
  await callAsReader('focusAndCancelUser', { attentionUserId: authorId, type: SWITCH.ON })
  // The first homework is enough for a medal.
  addMedalProgress(db, authorId, 'homework')
  const certificate = { title: '结业证书', activityName: '第1期' }
  awardCertificate(db, authorId, certificate)
  // A user can't get the same certificate twice.
  awardCertificate(db, authorId, certificate)

  expect(await loadNumbers()).toEqual({
    likes: before.likes + 1,
    followers: before.followers + 1,
    certificates: before.certificates + 1,
    medals: before.medals + 1,
    likesInRanking: before.likesInRanking + 1,
  })
})
