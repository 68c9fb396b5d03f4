/** The endpoint for the public profile of a user. */

import { PROFILE_RELATION, type CircleUserProfile } from '../../src/apis/records/circleUsers'
import { defineEndpoints, type Call, type Complete } from '../core/endpoints'
import { sumBy } from '../core/lists'
import { DAY } from '../core/time'
import { toStudentNumber } from '../core/users'
import { getCreditBalance } from '../database/account/credits'
import { awardAndGetCertificates } from '../database/circle/certificates'
import { getModeration, isModerator } from '../database/circle/conduct'
import { getSouvenirMedals, getStudyMedals } from '../database/circle/medals'
import { getPerson, getPeople } from '../database/circle/people'
import { countLikes, getVisiblePostsOfAllTables, isHomework } from '../database/circle/posts'
import { getAllTips } from '../database/circle/tips'
import { getFanReferrals } from '../database/referral/referrals'
import { countPeopleWhoStudiedLess, getStudyStatistics } from '../database/reports/reports'
import { getIncomingFollows, getOutgoingFollows, isFollowing } from './follows'
import { getMostSharedLessons } from './sharedLessons'

/**
 * The own profile is tested first, so a user never gets a follow state towards themselves. For a
 * guest, `user` is `undefined`, which equals no numeric id, so the result depends on what
 * `isFollowing` returns for an undefined follower.
 */
function getRelation({ db, user }: Call, userId: number): number {
  if (userId === user?.userId) return PROFILE_RELATION.SELF
  return isFollowing(db, user?.userId, userId) ? PROFILE_RELATION.FOLLOWING : PROFILE_RELATION.NOT_FOLLOWING
}

export default defineEndpoints({
  // Nothing here calls `requireUser`, so guests get a profile too. `call` stays whole because
  // `getRelation` and `isModerator` need the viewer as well as the database.
  learningCircleUserInfo: (call): Complete<CircleUserProfile> => {
    const { db, fields } = call
    // Everything below uses the `userId` of the person found, not the request field. Unlike
    // `getProfileUserId`, this has no fallback to the current user.
    const { userId, nickName, headImgUrl, createdAt } = getPerson(db, fields.searchUserId)
    const allPosts = getVisiblePostsOfAllTables(db).filter((post) => post.userId === userId)
    // The two filters are exact opposites, so each visible post counts either as homework or as a
    // post, and its likes go into only one of the two sums.
    const homework = allPosts.filter(isHomework)
    const posts = allPosts.filter((post) => !isHomework(post))
    const tips = getAllTips(db)
    const studyStatistics = getStudyStatistics(db, userId)
    // This is a fraction, not a percentage: if 30 of 40 people have studied less, it is 0.75.
    const shareWhoStudiedLess = countPeopleWhoStudiedLess(db, studyStatistics.minutes) / getPeople(db).length
    const certificates = awardAndGetCertificates(db, userId)
    // Study medals at level 0 are dropped here, while souvenir medals are added unfiltered. Study
    // medals at levels 0, 1 and 2 plus one souvenir medal therefore give a `medalImgNum` of 3.
    const studyMedals = getStudyMedals(db, userId).filter(({ reachedLevel }) => reachedLevel > 0)
    const medals = [...studyMedals, ...getSouvenirMedals(db, userId)]
    // Started days count in full for `registerCount`: 36 hours after registration, 1.5 is rounded
    // up to 2. The minimum of 1 matters when `createdAt` equals the current time, which would
    // otherwise give 0. For `allTime`, 135 minutes become 2 hours and 15 minutes.
    return {
      nickname: nickName,
      headImgUrl,
      userNo: toStudentNumber(userId),
      // The number of days since the person registered.
      registerCount: Math.max(1, Math.ceil((db.now() - createdAt) / DAY)),
      numberOfHelpers: getFanReferrals(db, userId).length, // The users who came to the app through this person.

      // The viewer:
      submit: getRelation(call, userId), // In spite of its name, this says whether the viewer follows this person.
      isAdmin: isModerator(call), // Moderators can mute this person.
      isMute: getModeration(db).muted.has(userId),

      // Posts and homework:
      postNum: posts.length,
      postPraiseNum: sumBy(posts, countLikes),
      homeworkNum: homework.length,
      homeworkPraiseNum: sumBy(homework, countLikes),
      learningMemberShareVoList: getMostSharedLessons(db, userId, homework),

      // Follows and tips:
      myAttentionNum: getOutgoingFollows(db, userId).length,
      attentionMyNum: getIncomingFollows(db, userId).length,
      rewardMyNum: tips.filter(({ receiverId }) => receiverId === userId).length,
      myRewardNum: tips.filter(({ senderId }) => senderId === userId).length,

      // Studying:
      allTime: `${Math.floor(studyStatistics.minutes / 60)}小时${studyStatistics.minutes % 60}分`,
      exceedingUserProportion: shareWhoStudiedLess.toFixed(4), // Such as `0.7500`.
      lessCount: studyStatistics.lessons,
      contuinDays: studyStatistics.streakDays,
      credit: getCreditBalance(db, userId),

      // Certificates and medals:
      honorNum: certificates.length,
      honorList: certificates.map(({ picture }) => picture),
      medalImgNum: medals.length,
      medalImgList: medals.map(({ picture }) => picture),
    }
  },
})
