/**
 * The endpoints for homework, which is what users write under a lesson. It is stored as a post in the homework forum of
 * the learning circle (学习圈), the app's social network, so it appears there too. The class programme has homework of its
 * own: see `server/programme`.
 */

import { POST_LESSON_TYPE } from '../../src/apis/records/circle'
import type { LessonMessageDraft } from '../../src/apis/records/lessonMessages'
import { defineTable } from '../core/database'
import { defineEndpoints, throwRejection, type Call, type Complete } from '../core/endpoints'
import { findByKey } from '../core/lists'
import { derivedCreditEntries } from '../database/account/credits'
import { findForbiddenWords, rejectForbiddenWords, requireWriter } from '../database/circle/conduct'
import { FORUM } from '../database/circle/forums'
import type { PostTopic } from '../database/circle/post'
import { getHomeworkBy, publishPost } from '../database/circle/posts'
import { registerSeedPosts } from '../database/circle/seedPosts'
import { requireUnlockedLesson } from '../database/lessons/campAccess'
import { getStudyCount } from '../database/lessons/lessons'
import { describeRequestedVideo } from '../database/videos/comments'
import { createPostTopic, LESSON_SOURCES } from './lessonSources'
import { createSeedHomework } from './seedHomework'

registerSeedPosts(createSeedHomework)

const CREDITS_PER_HOMEWORK = 2

// Users get study credits for their homework, also for that of the class programme.
derivedCreditEntries.addSource((db, userId) =>
  getHomeworkBy(db, userId).map(({ writtenAt }) => ({
    source: 'homework',
    amount: CREDITS_PER_HOMEWORK,
    title: '提交作业',
    createdAt: writtenAt,
  })),
)

/** This is the lowest minimum of all lessons. For most of them, the app itself requires more characters. */
const MIN_LENGTH = 15
const MAX_LENGTH = 5000

/**
 * The texts that users haven't published yet: homework, and comments on short videos. The app loads the draft of a
 * comment with the `type` and `pkId` of its video.
 */
const getDrafts = defineTable(() => new Map<string, Complete<LessonMessageDraft>>())
const getDraftKey = ({ requireUser, fields }: Call) => `${requireUser().userId} ${fields.type} ${fields.pkId}`

/**
 * Returns the topic of new homework. Rejects the request if there is no such lesson, or if the user has to unlock it.
 */
function getRequestedLessonTopic(call: Call): PostTopic {
  const { db, fields } = call
  const source = findByKey(LESSON_SOURCES, fields.type) ?? throwRejection('暂不支持在这里留言')
  const lesson = source.findById(fields.pkId) ?? throwRejection('课程不存在')
  if (source.lessonType === POST_LESSON_TYPE.CAMP_LESSON) requireUnlockedLesson(call, fields.pkId)
  return { ...createPostTopic(source, lesson), learnerCount: getStudyCount(db, lesson) }
}

export default defineEndpoints({
  /** Publishes homework, or a comment on a short video: the app sends both to this endpoint. */
  submitLesson: (call) => {
    const { db, fields } = call
    const { userId } = requireWriter(call)
    const isVideoComment = fields.shortVideoHomework === '1'
    const topic = isVideoComment ? describeRequestedVideo(fields.pkId) : getRequestedLessonTopic(call)

    const content = (fields.content ?? '').trim()
    const hasAllowedLength = content.length >= MIN_LENGTH && content.length <= MAX_LENGTH
    if (!hasAllowedLength) throwRejection(`留言请写${MIN_LENGTH}到${MAX_LENGTH}字`)
    const forbiddenWords = findForbiddenWords(content)
    if (forbiddenWords.length) {
      // The app then loads the draft to show the user which words are forbidden.
      getDrafts(db).set(getDraftKey(call), { homeworkContent: content, sensitiveWord: forbiddenWords })
      rejectForbiddenWords()
    }

    // `0` means that the homework only appears under its lesson, and not in the lists of the learning circle.
    const isUnlisted = fields.postRight === '0'
    publishPost(db, { userId, forumId: FORUM.HOMEWORK, content, topic, isVideoComment, isUnlisted })
    getDrafts(db).delete(getDraftKey(call))
    return true
  },

  /** Returns the user's draft for a lesson. */
  selectHomeworkStaging: (call) => getDrafts(call.db).get(getDraftKey(call)) ?? null,

  /** Saves the user's draft for a lesson, or deletes it if the text is empty. */
  saveOrUpdateHomeworkStaging: (call) => {
    const content = call.fields.content?.trim()
    if (content) getDrafts(call.db).set(getDraftKey(call), { homeworkContent: content, sensitiveWord: [] })
    else getDrafts(call.db).delete(getDraftKey(call))
    return true
  },
})
