import type { EventAnswer, ReleaseEventEntry } from '@/apis/records/campaigns'
import { refusedWordsIn, refuseWords } from '../world/circle/conduct'
import { family, lookUp, refuse, type Call, type Said } from '../core/family'
import { slice } from '../core/world'
import { qrPicture } from '../core/pictures/qrCode'

/** The launch ceremony: a questionnaire, and one entry ticket for each member. */

const EVENTS: Record<string, { shareCode: string; editionText: string; ticketTemplateUrl?: string }> = {
  41: { shareCode: 'spring', editionText: '第一期' },
  42: { shareCode: 'autumn', editionText: '第二期', ticketTemplateUrl: '/static/campaign/ticket-template.png' },
}
const FIRST_NUMBER = 1286

const question = (id: number, type: string, required: boolean, title: string, labels: string[]) => ({
  id,
  type,
  required,
  title,
  options: labels.map((label, i) => ({ id: id * 10 + i, label })),
})
const QUESTIONS = [
  question(1, 'single', true, '您的孩子多大了？', ['0到3岁', '4到6岁', '7到12岁', '13岁以上']),
  question(2, 'multiple', true, '您最希望得到哪些帮助？', ['睡眠与作息', '饮食与营养', '情绪与沟通']),
  question(3, 'single', false, '您用过AI工具吗？', ['经常用', '偶尔用', '还没用过']),
]

type Visit = Pick<ReleaseEventEntry, 'answers' | 'displayName' | 'avatarUrl'> & { eventId: string; ticketNo?: number }
export const visits = slice(() => new Map<string, Visit>())

function visitOf({ world, fields: { eventId, shareCode }, me }: Call): Visit {
  const key = `${eventId} ${me().userId}`
  const event = lookUp(EVENTS, eventId) ?? refuse(1, '活动不存在')
  if (event.shareCode !== shareCode) refuse(1, '活动链接已失效，请联系助教重新获取')
  const visit = visits(world).get(key) ?? { eventId }
  visits(world).set(key, visit)
  return visit
}

function entryOf(call: Call): Said<ReleaseEventEntry> {
  const { eventId, answers, displayName, avatarUrl, ticketNo } = visitOf(call)
  const { shareCode, editionText, ticketTemplateUrl } = EVENTS[eventId]
  return {
    answers: answers?.map(({ questionId, optionIds }) => ({ questionId, optionIds })),
    displayName,
    avatarUrl,
    ticketNo,
    editionText,
    ticketTemplateUrl,
    questions: QUESTIONS,
    ticketNoText: ticketNo ? String(ticketNo).padStart(6, '0') : undefined,
    ticketSampleUrl: '/static/campaign/ticket-sample.png',
    assistantQrCodeUrl: qrPicture(
      `${call.origin}/pages/home/releaseEvent/ReleaseEvent?activityId=${eventId}&shareCode=${shareCode}`,
    ),
  }
}

function answersIn(json: string): EventAnswer[] {
  try {
    const sent = JSON.parse(json) as EventAnswer[]
    return QUESTIONS.map(({ id, options }) => {
      const chosen = sent.find(({ questionId }) => questionId === id)?.optionIds
      return { questionId: id, optionIds: options.map((option) => option.id).filter((one) => chosen?.includes(one)) }
    })
  } catch {
    return refuse(1, '问卷内容有误')
  }
}

function saveProfile(visit: Visit, { displayName = '', avatarUrl = '' }: Call['fields']) {
  if (!visit.answers) refuse(1, '请先填写问卷')
  if (!displayName || displayName.length > 20 || !avatarUrl) refuse(1, '请填写姓名并上传头像')
  if (refusedWordsIn(displayName).length) refuseWords()
  Object.assign(visit, { displayName, avatarUrl })
}

export default family({
  getReleaseEventEntry: entryOf,

  submitReleaseEventQuestionnaire: (call) => {
    const answers = answersIn(call.fields.answersJson)
    const open = QUESTIONS.find(({ required }, i) => required && !answers[i].optionIds?.length)
    if (open) refuse(1, `请完成：${open.title}`)
    visitOf(call).answers = answers
    return entryOf(call)
  },

  issueReleaseEventTicket: (call) => {
    const visit = visitOf(call)
    saveProfile(visit, call.fields)
    const issued = [...visits(call.world).values()].filter((one) => one.eventId === visit.eventId && one.ticketNo)
    visit.ticketNo ??= FIRST_NUMBER + issued.length
  },

  remakeReleaseEventTicket: (call) => {
    const visit = visitOf(call)
    if (!visit.ticketNo) refuse(1, '请先领取入场券')
    saveProfile(visit, call.fields)
  },
})
