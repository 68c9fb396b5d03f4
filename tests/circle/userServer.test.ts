/** Whom users follow on the mock server, and what it counts for their profiles. */

import { expect, test } from 'vitest'
import { FOLLOW_STATE } from '@/apis/records/circleUsers'
import { OPERATION } from '@/apis/records/circle'
import { awardCertificate } from '../../server/database/circle/certificates'
import { addMedalProgress } from '../../server/database/circle/medals'
import { AUTHOR, createServerWithPost, READER } from './serverFixture'

test('the second page of followed users stays complete after the last user of the first page was unfollowed', async () => {
  const { callAs } = createServerWithPost()
  /** Instead of a page number, the app sends the id of the last row that it has. */
  async function loadRowsAfter(lastId?: number) {
    const { focusList } = await callAs('main', 'focusList', { lastId, pageSize: 20 })
    return focusList!
  }
  const lastRow = (await loadRowsAfter()).at(-1)!
  expect(lastRow.focusState).toBe(FOLLOW_STATE.MUTUAL)
  const secondPage = await loadRowsAfter(lastRow.id)
  expect(secondPage).not.toEqual([])

  const unfollowRequest = { attentionUserId: lastRow.userId, type: OPERATION.UNDO }
  const response = await callAs('main', 'focusAndCancelUser', unfollowRequest)
  expect(response.type, 'only the other user still follows').toBe(FOLLOW_STATE.FOLLOWER)
  expect(response.id).toBe(lastRow.id)

  // The row with this id is gone, but the next page must still start after its place.
  expect(await loadRowsAfter(lastRow.id)).toEqual(secondPage)
})

/** A request for the ranking: this week's (`type`), by likes (`listType`). */
const WEEKLY_LIKES = { type: 1, listType: 1 }

test('a like, a follower, a medal and a certificate each add 1 to the profile, and the like counts in the ranking', async () => {
  const { db, postId, getUserId, callAs } = createServerWithPost()
  const authorId = getUserId(AUTHOR)
  async function loadNumbers() {
    const profile = await callAs(READER, 'learningCircleUserInfo', { searchUserId: authorId })
    const { likeList } = await callAs(READER, 'newLearningCircleRankList', WEEKLY_LIKES)
    const rankRow = likeList!.find(({ userId }) => userId === authorId)
    return {
      likes: profile.postPraiseNum!,
      followers: profile.attentionMyNum!,
      certificates: profile.honorNum!,
      medals: profile.medalImgNum!,
      likesInRanking: Number(rankRow?.quantity ?? 0), // Authors without likes aren't in the ranking.
    }
  }
  const before = await loadNumbers()

  await callAs(READER, 'postLike', { postId, isPraise: OPERATION.DO })
  await callAs(READER, 'focusAndCancelUser', { attentionUserId: authorId, type: OPERATION.DO })
  // The first time that the author shares something is enough for a medal.
  addMedalProgress(db, authorId, 'sharing')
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
