import { RELEVANCE, type InteractStep, type Relevance } from '../../src/apis/records/chatLessons'
import { favourites } from '../database/account/favourites'
import { getOrCreate, paginate } from '../core/lists'
import { finishLesson } from '../database/reports/reports'
import { scriptCategories, scripts, type Script } from './scripts'
import { getPerson } from '../database/circle/people'
import { registerTipTarget } from '../database/circle/tips'
import { defineEndpoints, throwError, type Call } from '../core/endpoints'
import { users } from '../core/users'
import { defineTable, type Database } from '../core/database'
import { assistant, pieceOf } from '../database/lessons/content'

/** Who opens a lesson by a member's link counts, once, as a friend whom that member has helped. */

const progress = defineTable((db) => {
  const [first, ...others] = users(db).all.map(({ userId }) => userId)
  return {
    /** By `lesson sharer`. */
    friends: new Map([
      [`804 ${first}`, new Set(others.slice(3, 5))],
      [`805 ${first}`, new Set(others.slice(7, 9))],
    ]),
    /** How often each lesson was opened. */
    opened: new Map<number, number>(),
  }
})

const scriptOf = (id: string) =>
  scripts.find((one) => one.id === Number(id)) ?? throwError(1, '该互动课程不存在或已下架')
const pictureOf = ({ id, topic }: Script) => `/static/square/${topic}-${id % 10}.png`

function friendsOf(db: Database, { id }: Script, userId = 0): Set<number> {
  const { friends } = progress(db)
  const key = `${id} ${userId}`
  return getOrCreate(friends, key, () => new Set())
}
const stillNeeded = ({ db, user }: Call, script: Script) =>
  Math.max(0, (script.friends ?? 0) - friendsOf(db, script, user?.userId).size)

/** What a step or an option links to. Links lead to this server's own web pages. */
const linked = ({ origin }: Call, { relevanceType, relevanceList, resourceList }: Relevance = {}) => ({
  relevanceType,
  resourceList,
  relevanceList: relevanceList?.map(({ resourceId, relevanceTitle, relevanceDate, relevanceLink }) => ({
    resourceId,
    relevanceTitle,
    relevanceDate,
    relevanceLink: relevanceType === RELEVANCE.LINK ? origin + relevanceLink : relevanceLink,
  })),
})

registerTipTarget('learnId', ({ fields }) => {
  const { id, title, plain } = scriptOf(fields.learnId)
  return plain ? throwError(1, '该课程未开启感恩') : { kind: 'chatLesson', id, title: `感恩：${title}` }
})

export default defineEndpoints({
  interactLearnClassifyList: () => ({ interactClassifyList: scriptCategories }),
  interactLearningList: ({ db, fields: { classifyId, pageNumber, pageSize } }) => {
    const found = scripts.filter(({ category }) => !classifyId || category === Number(classifyId))
    return {
      interactLearningList: paginate(found, pageNumber, pageSize).map((script) => ({
        id: script.id,
        title: script.title,
        describe: script.describe,
        img: pictureOf(script),
        learnNum: script.learners + (progress(db).opened.get(script.id) ?? 0),
      })),
    }
  },

  interactUnlock: (call) => {
    const { db, user, fields } = call
    const script = scriptOf(fields.learnId)
    if (!script.friends)
      return {
        unlockState: 0,
        lockState: 0,
        unlockNum: undefined,
        needToShareNum: undefined,
        alreadyShareInfoList: undefined,
      }
    const needToShareNum = stillNeeded(call, script)
    const friends = [...friendsOf(db, script, user?.userId)]
    return {
      unlockState: 1,
      lockState: Number(needToShareNum === 0),
      unlockNum: script.friends,
      needToShareNum,
      alreadyShareInfoList: friends.map((userId) => ({ headImg: getPerson(db, userId).headImgUrl })),
    }
  },

  introduceStudy: ({ db, user, fields }) => {
    const script = scriptOf(fields.interactId)
    const { id, title, introduce, describe, steps, plain } = script
    const { opened } = progress(db)
    const sharer = Number(fields.parentId)
    opened.set(id, (opened.get(id) ?? 0) + 1)
    if (user && sharer && sharer !== user.userId) friendsOf(db, script, sharer).add(user.userId)
    return {
      title,
      introduce,
      describe,
      img: pictureOf(script),
      shareImg: assistant.avatar,
      userImg: user?.headImgUrl,
      processCount: steps.length,
      gratitudeStatus: Number(!plain),
      businessCardStatus: Number(!plain),
      parentName: assistant.name,
      parentTelphone: assistant.telephone,
      parentQRcode: '/static/icon/qr-code.png',
      auth: user !== undefined,
    }
  },

  particulars: (call) => {
    const script = scriptOf(call.fields.interactId)
    if (stillNeeded(call, script)) throwError(1, '该课程还没有解锁')
    const step = script.steps[Number(call.fields.processNumber) - 1] as InteractStep | undefined
    return {
      ...linked(call, step),
      dataCode: Number(step !== undefined),
      messageType: step?.messageType,
      interactionContent: step?.interactionContent,
      relevanceContent: step?.relevanceContent,
      choiceList: step?.choiceList?.map((option) => ({
        ...linked(call, option),
        optionTitle: option.optionTitle,
        choiceContent: option.choiceContent,
      })),
    }
  },

  addCompleteInteractLearning: ({ db, user, fields }) => {
    const { id } = scriptOf(fields.learnId)
    if (user) finishLesson(db, user.userId, `chatLesson ${id}`)
  },

  batchFavourite: ({ db, requireUser, fields }) => {
    const { userId } = requireUser()
    const kind = Number(fields.resourceType) === RELEVANCE.AUDIO ? 'audio' : 'course'
    const ids = fields.resourceIdList?.match(/\d+/g) ?? throwError(1, '内容不存在')
    const names = ids.map((id) => (pieceOf(kind, id) ? `${kind} ${id}` : throwError(1, '内容不存在')))
    favourites(db).set(userId, [...new Set([...names, ...(favourites(db).get(userId) ?? [])])])
    return true
  },
})
