/**
 * The endpoints for chat lessons (互动学习). These look like a conversation: the lesson sends messages, and the user
 * answers its questions by choosing one of several answers. Some lessons are locked until enough friends have opened
 * them.
 */

import { LINKED_CONTENT_TYPE } from '../../src/apis/records/chatLessons'
import { defineTable, type Database } from '../core/database'
import { defineEndpoints, throwRejection } from '../core/endpoints'
import { paginate } from '../core/lists'
import { addFavorites } from '../database/account/favorites'
import { getPerson } from '../database/circle/people'
import { registerTipTarget } from '../database/circle/tipOrders'
import { assistant } from '../database/lessons/assistant'
import { findLesson } from '../database/lessons/lessons'
import { recordFinishedItem } from '../database/reports/reports'
import { addFriendVisit, countMissingFriends, getFriendIds } from './friendVisits'
import { chatLessons, lessonCategories, type ChatLesson } from './lessons'
import { createStepRecord } from './steps'

/** How often each lesson was opened since the mock server was started. */
const getOpenCounts = defineTable(() => new Map<number, number>())
const getOpenCount = (db: Database, { id }: ChatLesson) => getOpenCounts(db).get(id) ?? 0

function getLesson(id: string): ChatLesson {
  const lesson = chatLessons.find((chatLesson) => chatLesson.id === Number(id))
  return lesson ?? throwRejection('该互动课程不存在或已下架')
}

/**
 * Returns the picture of a lesson. The number at the end selects one of several drawings of the subject, so that the
 * lessons look different.
 */
const getPictureUrl = ({ id, pictureSubject }: ChatLesson) => `/static/square/${pictureSubject}-${id % 10}.png`

// Users can tip for a lesson (感恩), unless it doesn't offer this.
registerTipTarget('learnId', ({ fields }) => {
  const { id, title, hidesTippingAndContact } = getLesson(fields.learnId)
  if (hidesTippingAndContact) throwRejection('该课程未开启感恩')
  return { kind: 'chatLesson', id, title: `感恩：${title}` }
})

export default defineEndpoints({
  /** The categories of chat lessons. */
  interactLearnClassifyList: () => ({ interactClassifyList: lessonCategories }),

  /** The lessons of one category, or of all. */
  interactLearningList: ({ db, fields: { classifyId, pageNumber, pageSize } }) => {
    const foundLessons = classifyId
      ? chatLessons.filter(({ categoryId }) => categoryId === Number(classifyId))
      : chatLessons
    return {
      interactLearningList: paginate(foundLessons, pageNumber, pageSize).map((lesson) => ({
        id: lesson.id,
        title: lesson.title,
        describe: lesson.description,
        img: getPictureUrl(lesson),
        learnNum: lesson.learnerCount + getOpenCount(db, lesson),
      })),
    }
  },

  /**
   * Which friends have opened the lesson. In spite of their names, `unlockState` is 1 if the lesson is locked until
   * enough friends have opened it, and `lockState` is 1 once they have.
   */
  interactUnlock: (call) => {
    const lesson = getLesson(call.fields.learnId)
    if (!lesson.requiredFriendCount) {
      return {
        unlockState: 0,
        lockState: 0,
        unlockNum: undefined,
        needToShareNum: undefined,
        alreadyShareInfoList: undefined,
      }
    }
    const missingFriendCount = countMissingFriends(call, lesson)
    const friends = getFriendIds(call, lesson).map((userId) => getPerson(call.db, userId))
    return {
      unlockState: 1,
      lockState: Number(missingFriendCount === 0),
      unlockNum: lesson.requiredFriendCount,
      needToShareNum: missingFriendCount,
      alreadyShareInfoList: friends.map(({ headImgUrl }) => ({ headImg: headImgUrl })),
    }
  },

  /** Opens a lesson: counts this, and returns the lesson without its steps. */
  introduceStudy: (call) => {
    const { db, user, fields } = call
    const lesson = getLesson(fields.interactId)
    getOpenCounts(db).set(lesson.id, getOpenCount(db, lesson) + 1)
    // The server calls the user who has shared the link the "parent".
    const sharerId = Number(fields.parentId)
    addFriendVisit(call, lesson.id, sharerId)
    const offersTippingAndContact = !lesson.hidesTippingAndContact
    return {
      title: lesson.title,
      introduce: lesson.introduction,
      describe: lesson.description,
      img: getPictureUrl(lesson),
      shareImg: assistant.avatar,
      userImg: user?.headImgUrl,
      processCount: lesson.steps.length,
      gratitudeStatus: Number(offersTippingAndContact),
      businessCardStatus: Number(offersTippingAndContact),
      // In spite of their names, these three fields are the contact details of an assistant, not those of the sharer.
      parentName: assistant.name,
      parentTelphone: assistant.telephone,
      parentQRcode: '/static/icon/qr-code.png',
      // Whether the user is logged in.
      auth: user !== undefined,
    }
  },

  /** Returns one step of a lesson. */
  particulars: (call) => {
    const { interactId, processNumber } = call.fields
    const lesson = getLesson(interactId)
    if (countMissingFriends(call, lesson) > 0) throwRejection('该课程还没有解锁')
    return createStepRecord(lesson, Number(processNumber), call.origin)
  },

  /** The user has finished a lesson. */
  addCompleteInteractLearning: ({ db, user, fields }) => {
    const { id } = getLesson(fields.learnId)
    if (user) recordFinishedItem(db, user.userId, 'chatLesson', id)
  },

  /** Adds all lessons of a list to the user's favorites. `resourceIdList` is a JSON array of ids. */
  batchFavourite: ({ db, requireUser, fields }) => {
    const { userId } = requireUser()
    const type = Number(fields.resourceType) === LINKED_CONTENT_TYPE.AUDIO ? 'audio' : 'course'
    const ids: number[] = JSON.parse(fields.resourceIdList || '[]')
    const areAllKnown = ids.length > 0 && ids.every((id) => findLesson(type, id))
    if (!areAllKnown) throwRejection('内容不存在')
    const favorites = ids.map((id) => ({ type, id }))
    addFavorites(db, userId, favorites)
    return true
  },
})
