/** The public profile of a user, and the study credits that users get for homework. */

import { POST_LESSON_TYPE } from '../../src/apis/records/circle'
import { PROFILE_RELATION, type CircleUserProfile, type SharedContent } from '../../src/apis/records/circleUsers'
import type { Database } from '../core/database'
import { defineEndpoints, type Call, type Complete } from '../core/endpoints'
import { getOrCreate, sumBy } from '../core/lists'
import { DAY } from '../core/time'
import { toStudentNumber } from '../core/users'
import { getCreditBalance, derivedCreditEntries } from '../database/account/credits'
import { getModeration, isModerator } from '../database/circle/conduct'
import { awardDueCertificates, getHonors, getStudyMedals } from '../database/circle/honors'
import { getPerson, getPeople } from '../database/circle/people'
import type { Post } from '../database/circle/post'
import { countLikes, createRemainingSeedPosts, getVisiblePosts, isHomework } from '../database/circle/posts'
import { getAllTips } from '../database/circle/tips'
import type { LessonKind } from '../database/lessons/lesson'
import { findLesson } from '../database/lessons/lessons'
import { getFanReferrals } from '../database/referral/referrals'
import { getStudyStatistics } from '../database/reports/reports'
import { getShares } from '../database/share/shares'
import { getFollowsByFollowed, getFollowsByFollower, isFollowing } from './follows'

function getPostsOf(db: Database, userId: number): Post[] {
  createRemainingSeedPosts(db)
  return getVisiblePosts(db).filter((post) => post.userId === userId)
}

const CREDITS_PER_HOMEWORK = 2

// The credits are part of the balance in the profile, and the page of a user's credits lists them.
derivedCreditEntries.addSource((db, userId) => {
  const homework = getPostsOf(db, userId).filter(isHomework)
  return homework.map(({ writtenAt }) => ({
    source: 'homework',
    amount: CREDITS_PER_HOMEWORK,
    title: '提交作业',
    createdAt: writtenAt,
  }))
})

const LESSON_KINDS: Record<string, LessonKind> = {
  [POST_LESSON_TYPE.COURSE]: 'course',
  [POST_LESSON_TYPE.ARTICLE]: 'article',
  [POST_LESSON_TYPE.AUDIO]: 'audio',
  [POST_LESSON_TYPE.VIDEO]: 'video',
}
const MAX_SHARED_LESSONS = 3

interface LessonShares {
  lessonType: string
  lessonId: string
  shareCount: number
}

/** Counts for each lesson how often the user has shared it, and how often anybody has shared the user's homework. */
function countSharesByLesson(db: Database, userId: number, homework: Post[]): LessonShares[] {
  const sharesByLesson = new Map<string, LessonShares>()
  function addShares(lessonType: string, lessonId: string, count: number) {
    const key = `${lessonType} ${lessonId}`
    const shares = getOrCreate(sharesByLesson, key, () => ({ lessonType, lessonId, shareCount: 0 }))
    shares.shareCount += count
  }
  for (const { type, id } of getShares(db, userId)) addShares(type, id, 1)
  for (const { topic, shareCount } of homework) {
    if (topic && shareCount) addShares(String(topic.lessonType), String(topic.id), shareCount)
  }
  return [...sharesByLesson.values()]
}

function getMostSharedLessons(db: Database, userId: number, homework: Post[]): Complete<SharedContent>[] {
  const mostSharedFirst = countSharesByLesson(db, userId, homework).sort((a, b) => b.shareCount - a.shareCount)
  const rows = mostSharedFirst.flatMap(({ lessonType, lessonId, shareCount }) => {
    const lesson = findLesson(LESSON_KINDS[lessonType], lessonId)
    // Users also share what isn't a lesson.
    if (!lesson) return []
    return {
      resourceType: Number(lessonType),
      resourceId: lesson.id,
      resourceName: lesson.title,
      resourceImg: lesson.cover,
      shareNum: shareCount,
    }
  })
  return rows.slice(0, MAX_SHARED_LESSONS)
}

function getRelation({ db, user }: Call, userId: number): number {
  if (userId === user?.userId) return PROFILE_RELATION.SELF
  return isFollowing(db, user?.userId, userId) ? PROFILE_RELATION.FOLLOWING : PROFILE_RELATION.NOT_FOLLOWING
}

/** Returns the proportion of people who have studied for a shorter time, such as `0.7500`. */
function getExceededProportion(db: Database, minutes: number): string {
  const everybody = getPeople(db)
  const exceededPeople = everybody.filter(({ userId }) => getStudyStatistics(db, userId).minutes < minutes)
  return (exceededPeople.length / everybody.length).toFixed(4)
}

export default defineEndpoints({
  learningCircleUserInfo: (call): Complete<CircleUserProfile> => {
    const { db, fields } = call
    const { userId, nickName, headImgUrl, createdAt } = getPerson(db, fields.searchUserId)
    const allPosts = getPostsOf(db, userId)
    const homework = allPosts.filter(isHomework)
    const posts = allPosts.filter((post) => !isHomework(post))
    const studyStatistics = getStudyStatistics(db, userId)
    awardDueCertificates(db, userId)
    const { certificates, souvenirs } = getHonors(db, userId)
    const studyMedals = getStudyMedals(db, userId).filter(({ reachedLevel }) => reachedLevel > 0)
    const medals = [...studyMedals, ...souvenirs]
    return {
      nickname: nickName,
      headImgUrl,
      userNo: toStudentNumber(userId),
      postPraiseNum: sumBy(posts, countLikes),
      homeworkPraiseNum: sumBy(homework, countLikes),
      // In spite of its name, this field says whether the viewer follows this person.
      submit: getRelation(call, userId),
      // Whether the viewer is a moderator, and so can mute this person.
      isAdmin: isModerator(call),
      isMute: getModeration(db).muted.has(userId),
      // The number of days since the person has registered.
      registerCount: Math.max(1, Math.ceil((db.now() - createdAt) / DAY)),
      exceedingUserProportion: getExceededProportion(db, studyStatistics.minutes),
      numberOfHelpers: getFanReferrals(db, userId).length, // The users who came to the app through this person.
      credit: getCreditBalance(db, userId),
      homeworkNum: homework.length,
      postNum: posts.length,
      myAttentionNum: getFollowsByFollower(db, userId).length,
      attentionMyNum: getFollowsByFollowed(db, userId).length,
      rewardMyNum: getAllTips(db).filter((tip) => tip.receiverId === userId).length,
      myRewardNum: getAllTips(db).filter((tip) => tip.senderId === userId).length,
      allTime: `${Math.floor(studyStatistics.minutes / 60)}小时${studyStatistics.minutes % 60}分`,
      lessCount: studyStatistics.lessons,
      contuinDays: studyStatistics.streakDays,
      honorNum: certificates.length,
      honorList: certificates.map(({ picture }) => picture),
      medalImgNum: medals.length,
      medalImgList: medals.map(({ picture }) => picture),
      learningMemberShareVoList: getMostSharedLessons(db, userId, homework),
    }
  },
})
