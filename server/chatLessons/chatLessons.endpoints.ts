import { LINKED_CONTENT_TYPE } from '../../src/apis/records/chatLessons'
import { defineTable, type Database } from '../core/database'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { addFavorites } from '../database/account/favorites'
import { getPerson } from '../database/circle/people'
import { registerTipTarget } from '../database/circle/tips'
import { getWriter, type WriterName } from '../database/circle/writers'
import { assistant } from '../database/lessons/experts'
import { findLesson } from '../database/lessons/lessons'
import { recordFinishedItem } from '../database/reports/reports'
import { chatLessons, lessonCategories, type ChatLesson } from './lessons'
import { createStep } from './steps'

/**
 * Chat lessons (互动学习) look like a conversation: the lesson sends messages, and the user answers its questions by
 * choosing one of several answers. Some lessons are locked until enough friends have opened them.
 */

/** A friend has opened a lesson through a link that a user has shared. This helps the user to unlock the lesson. */
interface FriendVisit {
  lessonId: number
  /** The user who has shared the link. */
  sharerId: number
  friendId: number
}

const getFriendVisits = defineTable((db): FriendVisit[] => {
  const createVisit = (lessonId: number, sharer: WriterName, friend: WriterName): FriendVisit => ({
    lessonId,
    sharerId: getWriter(db, sharer).userId,
    friendId: getWriter(db, friend).userId,
  })
  return [
    createVisit(804, '小鹿妈妈', '豆豆的外婆'),
    createVisit(804, '小鹿妈妈', '向日葵'),
    createVisit(805, '小鹿妈妈', '糖糖妈'),
    createVisit(805, '小鹿妈妈', '大海爸爸'),
  ]
})

/** How often each lesson was opened since the mock server was started. */
const getVisitCounts = defineTable(() => new Map<number, number>())
const getVisitCount = (db: Database, { id }: ChatLesson) => getVisitCounts(db).get(id) ?? 0

function getLesson(id: string): ChatLesson {
  const lesson = chatLessons.find((chatLesson) => chatLesson.id === Number(id))
  return lesson ?? rejectRequest('该互动课程不存在或已下架')
}

const getPicture = ({ id, pictureName }: ChatLesson) => `/static/square/${pictureName}-${id % 10}.png`

// Locked lessons

/** Returns the ids of the friends who have opened the lesson through the current user's link. */
const getFriendIds = ({ db, user }: Call, { id }: ChatLesson): number[] =>
  getFriendVisits(db)
    .filter(({ lessonId, sharerId }) => lessonId === id && sharerId === user?.userId)
    .map(({ friendId }) => friendId)

const countMissingFriends = (call: Call, lesson: ChatLesson) =>
  Math.max(0, (lesson.requiredFriendCount ?? 0) - getFriendIds(call, lesson).length)

/**
 * Records that the current user has opened the lesson through the sharer's link. Each friend counts only once for each
 * lesson. Guests, and users who open their own link, don't count.
 */
function addFriendVisit({ db, user }: Call, lessonId: number, sharerId: number) {
  if (!user || !sharerId || sharerId === user.userId) return
  const isKnown = getFriendVisits(db).some(
    (visit) => visit.lessonId === lessonId && visit.sharerId === sharerId && visit.friendId === user.userId,
  )
  if (!isKnown) getFriendVisits(db).push({ lessonId, sharerId, friendId: user.userId })
}

registerTipTarget('learnId', ({ fields }) => {
  const { id, title, hidesTipAndContact } = getLesson(fields.learnId)
  if (hidesTipAndContact) rejectRequest('该课程未开启感恩')
  return { kind: 'chatLesson', id, title: `感恩：${title}` }
})

export default defineEndpoints({
  interactLearnClassifyList: () => ({ interactClassifyList: lessonCategories }),

  interactLearningList: ({ db, fields: { classifyId, pageNumber, pageSize } }) => {
    const foundLessons = classifyId
      ? chatLessons.filter(({ categoryId }) => categoryId === Number(classifyId))
      : chatLessons
    return {
      interactLearningList: paginate(foundLessons, pageNumber, pageSize).map((lesson) => ({
        id: lesson.id,
        title: lesson.title,
        describe: lesson.description,
        img: getPicture(lesson),
        learnNum: lesson.learnerCount + getVisitCount(db, lesson),
      })),
    }
  },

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
      // 1 for lessons that are locked until enough friends have opened them.
      unlockState: 1,
      // In spite of its name, this is 1 once the user has unlocked the lesson.
      lockState: Number(missingFriendCount === 0),
      unlockNum: lesson.requiredFriendCount,
      needToShareNum: missingFriendCount,
      alreadyShareInfoList: friends.map(({ headImgUrl }) => ({ headImg: headImgUrl })),
    }
  },

  // The user opens a lesson.
  introduceStudy: (call) => {
    const { db, user, fields } = call
    const lesson = getLesson(fields.interactId)
    getVisitCounts(db).set(lesson.id, getVisitCount(db, lesson) + 1)
    // The server calls the user who has shared the link the "parent".
    const sharerId = Number(fields.parentId)
    addFriendVisit(call, lesson.id, sharerId)
    const offersTipAndContact = Number(!lesson.hidesTipAndContact)
    return {
      title: lesson.title,
      introduce: lesson.introduction,
      describe: lesson.description,
      img: getPicture(lesson),
      shareImg: assistant.avatar,
      userImg: user?.headImgUrl,
      processCount: lesson.steps.length,
      gratitudeStatus: offersTipAndContact,
      businessCardStatus: offersTipAndContact,
      parentName: assistant.name,
      parentTelphone: assistant.telephone,
      parentQRcode: '/static/icon/qr-code.png',
      // Whether the user is logged in.
      auth: user !== undefined,
    }
  },

  // Returns one step of a lesson.
  particulars: (call) => {
    const { interactId, processNumber } = call.fields
    const lesson = getLesson(interactId)
    if (countMissingFriends(call, lesson) > 0) rejectRequest('该课程还没有解锁')
    return createStep(lesson, Number(processNumber), call.origin)
  },

  addCompleteInteractLearning: ({ db, user, fields }) => {
    const { id } = getLesson(fields.learnId)
    if (user) recordFinishedItem(db, user.userId, 'chatLesson', id)
  },

  // Adds all lessons of a list to the user's favorites. `resourceIdList` is a JSON array of ids.
  batchFavourite: ({ db, requireUser, fields }) => {
    const { userId } = requireUser()
    const kind = Number(fields.resourceType) === LINKED_CONTENT_TYPE.AUDIO ? 'audio' : 'course'
    const ids = fields.resourceIdList?.match(/\d+/g) ?? []
    const areAllKnown = ids.length > 0 && ids.every((id) => findLesson(kind, id))
    if (!areAllKnown) rejectRequest('内容不存在')
    addFavorites(
      db,
      userId,
      ids.map((id) => ({ type: kind, id: Number(id) })),
    )
    return true
  },
})
