import { RELEVANCE, type InteractStep, type Relevance } from '../../src/apis/records/chatLessons'
import { favourites } from '../world/account/favourites'
import { keptIn } from '../core/rows'
import { finishLesson } from '../world/reports/reports'
import { scriptCategories, scripts, type Script } from './scripts'
import { personOf } from '../world/circle/people'
import { offerTips } from '../world/circle/tips'
import { family, pageOf, refuse, type Call } from '../core/family'
import { members } from '../core/members'
import { slice, type World } from '../core/world'
import { assistant, pieceOf } from '../world/lessons/content'

/** Who opens a lesson by a member's link counts, once, as a friend whom that member has helped. */

const progress = slice((world) => {
  const [first, ...others] = members(world).all.map(({ userId }) => userId)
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

const scriptOf = (id: string) => scripts.find((one) => one.id === Number(id)) ?? refuse(1, '该互动课程不存在或已下架')
const pictureOf = ({ id, topic }: Script) => `/static/square/${topic}-${id % 10}.png`

function friendsOf(world: World, { id }: Script, userId = 0): Set<number> {
  const { friends } = progress(world)
  const key = `${id} ${userId}`
  return keptIn(friends, key, () => new Set())
}
const stillNeeded = ({ world, member }: Call, script: Script) =>
  Math.max(0, (script.friends ?? 0) - friendsOf(world, script, member?.userId).size)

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

offerTips('learnId', ({ fields }) => {
  const { id, title, plain } = scriptOf(fields.learnId)
  return plain ? refuse(1, '该课程未开启感恩') : { kind: 'chatLesson', id, title: `感恩：${title}` }
})

export default family({
  interactLearnClassifyList: () => ({ interactClassifyList: scriptCategories }),
  interactLearningList: ({ world, fields: { classifyId, pageNumber, pageSize } }) => {
    const found = scripts.filter(({ category }) => !classifyId || category === Number(classifyId))
    return {
      interactLearningList: pageOf(found, pageNumber, pageSize).map((script) => ({
        id: script.id,
        title: script.title,
        describe: script.describe,
        img: pictureOf(script),
        learnNum: script.learners + (progress(world).opened.get(script.id) ?? 0),
      })),
    }
  },

  interactUnlock: (call) => {
    const { world, member, fields } = call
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
    const friends = [...friendsOf(world, script, member?.userId)]
    return {
      unlockState: 1,
      lockState: Number(needToShareNum === 0),
      unlockNum: script.friends,
      needToShareNum,
      alreadyShareInfoList: friends.map((userId) => ({ headImg: personOf(world, userId).headImgUrl })),
    }
  },

  introduceStudy: ({ world, member, fields }) => {
    const script = scriptOf(fields.interactId)
    const { id, title, introduce, describe, steps, plain } = script
    const { opened } = progress(world)
    const sharer = Number(fields.parentId)
    opened.set(id, (opened.get(id) ?? 0) + 1)
    if (member && sharer && sharer !== member.userId) friendsOf(world, script, sharer).add(member.userId)
    return {
      title,
      introduce,
      describe,
      img: pictureOf(script),
      shareImg: assistant.avatar,
      userImg: member?.headImgUrl,
      processCount: steps.length,
      gratitudeStatus: Number(!plain),
      businessCardStatus: Number(!plain),
      parentName: assistant.name,
      parentTelphone: assistant.telephone,
      parentQRcode: '/static/icon/qr-code.png',
      auth: member !== undefined,
    }
  },

  particulars: (call) => {
    const script = scriptOf(call.fields.interactId)
    if (stillNeeded(call, script)) refuse(1, '该课程还没有解锁')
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

  addCompleteInteractLearning: ({ world, member, fields }) => {
    const { id } = scriptOf(fields.learnId)
    if (member) finishLesson(world, member.userId, `chatLesson ${id}`)
  },

  batchFavourite: ({ world, me, fields }) => {
    const { userId } = me()
    const kind = Number(fields.resourceType) === RELEVANCE.AUDIO ? 'audio' : 'course'
    const ids = fields.resourceIdList?.match(/\d+/g) ?? refuse(1, '内容不存在')
    const names = ids.map((id) => (pieceOf(kind, id) ? `${kind} ${id}` : refuse(1, '内容不存在')))
    favourites(world).set(userId, [...new Set([...names, ...(favourites(world).get(userId) ?? [])])])
    return true
  },
})
