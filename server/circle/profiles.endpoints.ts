import { POST_LESSON_TYPE } from '../../src/apis/records/circle'
import { PROFILE_RELATION, type CircleUserProfile, type SharedContent } from '../../src/apis/records/circleUsers'
import type { Database } from '../core/database'
import { defineEndpoints, type Call, type Complete } from '../core/endpoints'
import { sumBy } from '../core/lists'
import { DAY } from '../core/time'
import { toStudentNumber } from '../core/users'
import { getCreditBalance, derivedCreditEntries } from '../database/account/credits'
import { getConduct, isModerator } from '../database/circle/conduct'
import { FORUM } from '../database/circle/forums'
import { getStudyMedals, loadHonors } from '../database/circle/honors'
import { getPerson, getPeople } from '../database/circle/people'
import type { Post } from '../database/circle/post'
import { countLikes, getAllVisiblePosts } from '../database/circle/posts'
import { getAllTips } from '../database/circle/tips'
import type { LessonKind } from '../database/lessons/lesson'
import { findLesson } from '../database/lessons/lessons'
import { getFanReferrals } from '../database/referral/referrals'
import { getStudyTotals } from '../database/reports/reports'
import { getShares } from '../database/share/shares'
import { findFollow, getFollowed, getFollowers } from './follows'

/** The page of a user, which every user can open. */

const isHomework = ({ forumId }: Post) => forumId === FORUM.HOMEWORK
const getPostsOf = (db: Database, userId: number) => getAllVisiblePosts(db).filter((post) => post.userId === userId)

derivedCreditEntries.addSource((db, userId) =>
  getPostsOf(db, userId)
    .filter(isHomework)
    .map(({ writtenAt }) => ({ source: 'homework', amount: 2, title: '提交作业', createdAt: writtenAt })),
)

const LESSON_KINDS: Record<string, LessonKind> = {
  [POST_LESSON_TYPE.COURSE]: 'course',
  [POST_LESSON_TYPE.ARTICLE]: 'article',
  [POST_LESSON_TYPE.AUDIO]: 'audio',
  [POST_LESSON_TYPE.VIDEO]: 'video',
}
const MAX_SHARED_LESSONS = 3

/**
 * Counts how often a user has shared each lesson, directly or with homework. The keys have the form
 * `<lesson type> <id>`.
 */
function countSharesByLesson(db: Database, userId: number, homework: Post[]): Map<string, number> {
  const shareCounts = new Map<string, number>()
  const addShares = (lessonKey: string, count: number) =>
    shareCounts.set(lessonKey, (shareCounts.get(lessonKey) ?? 0) + count)
  for (const { type, id } of getShares(db, userId)) addShares(`${type} ${id}`, 1)
  for (const { about, shareCount } of homework) {
    if (about && shareCount) addShares(`${about.lessonType} ${about.id}`, shareCount)
  }
  return shareCounts
}

function getMostSharedLessons(db: Database, userId: number, homework: Post[]): Complete<SharedContent>[] {
  const mostSharedFirst = [...countSharesByLesson(db, userId, homework)].sort(([, a], [, b]) => b - a)
  const rows = mostSharedFirst.flatMap(([lessonKey, shareNum]) => {
    const [lessonType, id] = lessonKey.split(' ')
    const lesson = findLesson(LESSON_KINDS[lessonType], id)
    // Users also share what isn't a lesson.
    if (!lesson) return []
    return {
      resourceType: Number(lessonType),
      resourceId: lesson.id,
      resourceName: lesson.title,
      resourceImg: lesson.cover,
      shareNum,
    }
  })
  return rows.slice(0, MAX_SHARED_LESSONS)
}

function getRelation({ db, user }: Call, userId: number): number {
  if (userId === user?.userId) return PROFILE_RELATION.SELF
  return findFollow(db, user?.userId, userId) ? PROFILE_RELATION.FOLLOWING : PROFILE_RELATION.NOT_FOLLOWING
}

/** Returns the share of all users who have studied for a shorter time. */
function getExceededShare(db: Database, minutes: number): string {
  const everybody = getPeople(db)
  const exceededPeople = everybody.filter(({ userId }) => getStudyTotals(db, userId).minutes < minutes)
  return (exceededPeople.length / everybody.length).toFixed(4)
}

export default defineEndpoints({
  learningCircleUserInfo: (call): Complete<CircleUserProfile> => {
    const { db, fields } = call
    const { userId, nickName, headImgUrl, createdAt } = getPerson(db, fields.searchUserId)
    const allPosts = getPostsOf(db, userId)
    const homework = allPosts.filter(isHomework)
    const posts = allPosts.filter((post) => !isHomework(post))
    const learning = getStudyTotals(db, userId)
    const { certificates, souvenirs } = loadHonors(db, userId)
    const medals = [...getStudyMedals(db, userId).filter(({ level }) => level > 0), ...souvenirs]
    return {
      nickname: nickName,
      headImgUrl,
      userNo: toStudentNumber(userId),
      postPraiseNum: sumBy(posts, countLikes),
      homeworkPraiseNum: sumBy(homework, countLikes),
      submit: getRelation(call, userId), // The server's name for this field says nothing about its meaning.
      isAdmin: isModerator(call),
      isMute: getConduct(db).muted.has(userId),
      // The number of days since the person has registered.
      registerCount: Math.max(1, Math.ceil((db.now() - createdAt) / DAY)),
      exceedingUserProportion: getExceededShare(db, learning.minutes),
      numberOfHelpers: getFanReferrals(db, userId).length, // The users who came to the app through this person.
      credit: getCreditBalance(db, userId),
      homeworkNum: homework.length,
      postNum: posts.length,
      myAttentionNum: getFollowed(db, userId).length,
      attentionMyNum: getFollowers(db, userId).length,
      rewardMyNum: getAllTips(db).filter((tip) => tip.toUserId === userId).length,
      myRewardNum: getAllTips(db).filter((tip) => tip.userId === userId).length,
      allTime: `${Math.floor(learning.minutes / 60)}小时${learning.minutes % 60}分`,
      lessCount: learning.lessons,
      contuinDays: learning.days,
      honorNum: certificates.length,
      honorList: certificates.map(({ picture }) => picture),
      medalImgNum: medals.length,
      medalImgList: medals.map(({ picture }) => picture),
      learningMemberShareVoList: getMostSharedLessons(db, userId, homework),
    }
  },
})
