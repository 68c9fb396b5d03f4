/*
 * Serves user profiles, follow lists, muting and the search by nickname. Loading the module also
 * registers a credit source that grants 2 credits for each homework post. A profile is worked out
 * anew on each request from posts, shares, tips, follows and learning time, with homework split
 * from other posts throughout. The follow endpoints look up follows in both directions and turn
 * them into one state code, seen from the signed-in user.
 */
import type { CircleUserProfile, SharedContent } from '@/apis/records/circle'
import type { Database } from '../core/database'
import { defineEndpoints, throwError, type Call, type Complete } from '../core/endpoints'
import { paginate, sumBy } from '../core/lists'
import { DAY } from '../core/time'
import { toStudentNumber } from '../core/users'
import { creditsOf, moreCredits } from '../database/account/credits'
import { conduct, isModerator, requireModerator } from '../database/circle/conduct'
import { FORUM } from '../database/circle/forums'
import { getUpdatedHonours, getStudyMedals } from '../database/circle/honours'
import { people, getPerson, toUserRow } from '../database/circle/people'
import type { Post } from '../database/circle/post'
import { getAllPosts, countLikes } from '../database/circle/posts'
import { tips } from '../database/circle/tips'
import { pieceOf, type Kind } from '../database/lessons/content'
import { getFans } from '../database/referral/fans'
import { learningOf } from '../database/reports/learning'
import { shares } from '../database/share/shares'
import { findFollow, getFollowed, getFollowers, setFollow } from './follows'

/** The pages of users, whom they follow, and the search for users. */

// Users get credits for their homework.
moreCredits.addSource((db, userId) =>
  getAllPosts(db)
    .filter((post) => post.userId === userId && post.forumId === FORUM.HOMEWORK)
    .map(({ writtenAt }) => ({ source: 'homework', amount: 2, title: '提交作业', time: writtenAt })),
)

// Profile

const countAllLikes = (posts: Post[]) => sumBy(posts, countLikes)

/** By the `resourceType` of a lesson. */
const LESSON_KINDS: Record<string, Kind> = { 1: 'course', 2: 'article', 3: 'audio', 4: 'video' }
const MAX_SHARED_LESSONS = 3

/** The lessons that a user has shared most often, directly or with the homework about them. */
function getMostSharedLessons(db: Database, userId: number, homework: Post[]): Complete<SharedContent>[] {
  /** By type and id, such as `1 12`. */
  const shareCounts = new Map<string, number>()
  // Direct shares and shares of homework add up under one key: two direct shares of `1 12` and a
  // homework post about it with 3 shares give 5.
  const addShares = (lessonKey: string, count: number) =>
    shareCounts.set(lessonKey, (shareCounts.get(lessonKey) ?? 0) + count)
  for (const lessonKey of shares(db).made.get(userId) ?? []) addShares(lessonKey, 1)
  for (const post of homework) {
    // Homework without a topic or without shares is skipped, so no lesson gets a row with a count
    // of 0.
    if (post.about && post.shares) addShares(`${post.about.type} ${post.about.id}`, post.shares)
  }

  // The sort is stable, so lessons with equal counts keep the order in which they were first
  // counted, with directly shared ones ahead.
  const rows = [...shareCounts]
    .sort(([, a], [, b]) => b - a)
    .flatMap(([lessonKey, shareNum]) => {
      // Both parts are strings here. The type picks the kind of lesson, so `2 7` looks up article
      // 7, and goes back to the app as a number.
      const [type, id] = lessonKey.split(' ')
      const lesson = pieceOf(LESSON_KINDS[type], id)
      if (!lesson) return []
      return {
        resourceType: Number(type),
        resourceId: lesson.id,
        resourceName: lesson.title,
        resourceImg: lesson.cover,
        shareNum,
      }
    })
  // The cut comes after lessons that can't be found are dropped. If one of the top three is gone,
  // the fourth moves up.
  return rows.slice(0, MAX_SHARED_LESSONS)
}

/** See `submit` in `CircleUserProfile`. */
function getRelation({ db, user }: Call, userId: number): number {
  // Without a signed-in user the left side is compared with `undefined`, so nobody counts as
  // looking at their own profile.
  if (userId === user?.userId) return -1
  return findFollow(db, user?.userId, userId) ? 1 : 0
}

/** The share of all users who have studied for a shorter time. */
function getExceededShare(db: Database, minutes: number): string {
  const users = people(db)
  // This works out the learning time of every user, so the cost of one profile grows with the
  // number of users. The comparison is strict, which leaves out the user and all ties: among 10,
  // 20, 30 and 30 minutes, a user with 30 exceeds two of four, which gives `0.5000`.
  const exceededUsers = users.filter(({ userId }) => learningOf(db, userId).minutes < minutes)
  return (exceededUsers.length / users.length).toFixed(4)
}

/**
 * The id for all lookups comes from the person that `getPerson` returns, not from the raw request
 * field. Started days count in full for `registerCount`, with a minimum of 1, so 2.1 days after
 * joining gives 3. In `allTime`, 135 minutes become 2 hours and 15 minutes.
 */
function getProfile(call: Call): Complete<CircleUserProfile> {
  const { db, fields } = call
  const { userId, nickName, headImgUrl, createdAt } = getPerson(db, fields.searchUserId)
  const allPosts = getAllPosts(db).filter((post) => post.userId === userId)
  const homework = allPosts.filter(({ forumId }) => forumId === FORUM.HOMEWORK)
  const posts = allPosts.filter(({ forumId }) => forumId !== FORUM.HOMEWORK)
  const { minutes, lessons, days } = learningOf(db, userId)
  const { certificates, souvenirs } = getUpdatedHonours(db, userId)
  // Medals still at level 0 are left out here, so the number and pictures of medals cover only
  // what the user has reached.
  const studyMedals = getStudyMedals(db, userId).filter(({ level }) => level)
  const medals = [...studyMedals, ...souvenirs]
  return {
    nickname: nickName,
    headImgUrl,
    userNo: toStudentNumber(userId),
    postPraiseNum: countAllLikes(posts),
    homeworkPraiseNum: countAllLikes(homework),
    submit: getRelation(call, userId),
    isAdmin: isModerator(call),
    isMute: conduct(db).muted.has(userId),
    registerCount: Math.max(1, Math.ceil((db.now() - createdAt) / DAY)),
    exceedingUserProportion: getExceededShare(db, minutes),
    numberOfHelpers: getFans(db, userId).length,
    credit: creditsOf(db, userId),
    homeworkNum: homework.length,
    postNum: posts.length,
    myAttentionNum: getFollowed(db, userId).length,
    attentionMyNum: getFollowers(db, userId).length,
    rewardMyNum: tips(db).filter((tip) => tip.toUserId === userId).length,
    myRewardNum: tips(db).filter((tip) => tip.userId === userId).length,
    allTime: `${Math.floor(minutes / 60)}小时${minutes % 60}分`,
    lessCount: lessons,
    contuinDays: days,
    honorNum: certificates.length,
    honorList: certificates.map(({ picture }) => picture),
    medalImgNum: medals.length,
    medalImgList: medals.map(({ picture }) => picture),
    learningMemberShareVoList: getMostSharedLessons(db, userId, homework),
  }
}

// Follows

const getRequestedUserId = ({ fields, requireUser }: Call) => Number(fields.searchUserId) || requireUser().userId

/** See `CircleFollowUser`. The current user's own row has -1, which the app doesn't know. */
function getFollowState({ db, requireUser }: Call, userId: number): number {
  const ownId = requireUser().userId
  if (userId === ownId) return -1
  // Both directions are needed for the four states: 2 if the users follow each other, 1 if only
  // the current user follows, 3 if only the other one does, and 0 if neither does.
  const isFollowing = Boolean(findFollow(db, ownId, userId))
  const isFollower = Boolean(findFollow(db, userId, ownId))
  if (isFollowing) return isFollower ? 2 : 1
  return isFollower ? 3 : 0
}

/** Each endpoint adds the follow state in a field of its own. */
const toFollowRow = ({ db }: Call, id: number, userId: number) => ({
  id,
  ...toUserRow(getPerson(db, userId)),
  focusState: undefined,
  followState: undefined,
  type: undefined,
})

export default defineEndpoints({
  learningCircleUserInfo: getProfile,

  focusAndCancelUser: (call) => {
    const { db, requireUser, fields } = call
    const { userId } = getPerson(db, fields.attentionUserId)
    if (userId === requireUser().userId) throwError(1, '不能关注自己')
    // The follow must change before `getFollowState` reads it, so that the answer shows the new
    // state. If the other user already follows back, following gives 2 and stopping gives 3. Any
    // `type` other than `1` means stopping.
    const { id } = setFollow(db, requireUser().userId, userId, fields.type === '1')
    return { ...toFollowRow(call, id, userId), type: getFollowState(call, userId) }
  },

  // The rows are sorted by descending id. So `lastId` can be used even if that follow has ended.
  focusList: (call) => {
    const { lastId, pageSize } = call.fields
    // `lastId` already skips the rows the app has, so the page number stays 1. Without `lastId`
    // the list starts at the top.
    const remainingRows = getFollowed(call.db, getRequestedUserId(call)).filter(
      ({ id }) => !lastId || id < Number(lastId),
    )
    return {
      focusList: paginate(remainingRows, 1, pageSize).map(({ id, followedId }) => ({
        ...toFollowRow(call, id, followedId),
        focusState: getFollowState(call, followedId),
      })),
    }
  },

  // The list belongs to the requested user, but each state compares the row with the signed-in
  // user. On someone else's list, it tells whether the viewer follows that person.
  followList: (call) => {
    const followers = getFollowers(call.db, getRequestedUserId(call))
    return {
      followList: paginate(followers, call.fields.pageNumber, call.fields.pageSize).map(({ id, userId }) => ({
        ...toFollowRow(call, id, userId),
        followState: getFollowState(call, userId),
      })),
    }
  },

  saveBlacklist: (call) => {
    // The role is checked before the user is looked up. Muting is kept in a set, so muting
    // somebody twice changes nothing.
    const ownId = requireModerator(call).userId
    const { userId } = getPerson(call.db, call.fields.blacklistUserId)
    if (userId === ownId) throwError(1, '不能禁言自己')
    conduct(call.db).muted.add(userId)
  },

  getTelephoneMember: ({ db, fields: { nickname = '', currentPage, pageSize } }) => {
    const query = nickname.trim().toLowerCase()
    // Every string includes the empty string, so a missing or blank nickname finds all users, and
    // paging limits the answer.
    const foundPeople = people(db).filter(({ nickName }) => nickName.toLowerCase().includes(query))
    return paginate(foundPeople, currentPage, pageSize).map((person) => ({
      ...toUserRow(person),
      nickname: undefined,
      nickName: person.nickName,
    }))
  },
})
