import type { EventAnswer, ReleaseEventEntry } from '@/apis/records/campaigns'
import { findForbiddenWords, rejectForbiddenWords } from '../database/circle/conduct'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { findByKey } from '../core/lists'
import { defineTable } from '../core/database'
import { getQrCodePath } from '../core/pictures/qrCode'

/** Entry tickets for a release event. A user answers a questionnaire, and then gets one ticket. */

const EVENTS: Record<string, { shareCode: string; editionText: string; ticketTemplateUrl?: string }> = {
  41: { shareCode: 'spring', editionText: '第一期' },
  42: { shareCode: 'autumn', editionText: '第二期', ticketTemplateUrl: '/static/campaign/ticket-template.png' },
}
const FIRST_TICKET_NUMBER = 1286
const MAX_NAME_LENGTH = 20

const createQuestion = (id: number, type: string, required: boolean, title: string, labels: string[]) => ({
  id,
  type,
  required,
  title,
  options: labels.map((label, i) => ({ id: id * 10 + i, label })),
})
const QUESTIONS = [
  createQuestion(1, 'single', true, '您的孩子多大了？', ['0到3岁', '4到6岁', '7到12岁', '13岁以上']),
  createQuestion(2, 'multiple', true, '您最希望得到哪些帮助？', ['睡眠与作息', '饮食与营养', '情绪与沟通']),
  createQuestion(3, 'single', false, '您用过AI工具吗？', ['经常用', '偶尔用', '还没用过']),
]

/** What a user has entered for an event, and the number of their ticket. */
type Entry = Pick<ReleaseEventEntry, 'answers' | 'displayName' | 'avatarUrl'> & { eventId: string; ticketNo?: number }

/** The keys consist of the event's id and the user's id. */
export const entries = defineTable(() => new Map<string, Entry>())

export default defineEndpoints({
  getReleaseEventEntry: createEntryResponse,

  submitReleaseEventQuestionnaire: (call) => {
    const answers = parseAnswers(call.fields.answersJson)
    const unansweredQuestion = QUESTIONS.find(({ required }, i) => required && !answers[i].optionIds?.length)
    if (unansweredQuestion) rejectRequest(`请完成：${unansweredQuestion.title}`)
    findEntry(call).answers = answers
    return createEntryResponse(call)
  },

  issueReleaseEventTicket: (call) => {
    const entry = findEntry(call)
    saveProfile(entry, call.fields)
    const issuedTickets = [...entries(call.db).values()].filter(
      ({ eventId, ticketNo }) => eventId === entry.eventId && ticketNo,
    )
    entry.ticketNo ??= FIRST_TICKET_NUMBER + issuedTickets.length
  },

  remakeReleaseEventTicket: (call) => {
    const entry = findEntry(call)
    if (!entry.ticketNo) rejectRequest('请先领取入场券')
    saveProfile(entry, call.fields)
  },
})

/** Returns the user's entry for the event, and creates it if there is none. */
function findEntry({ db, fields: { eventId, shareCode }, requireUser }: Call): Entry {
  const key = `${eventId} ${requireUser().userId}`
  const event = findByKey(EVENTS, eventId) ?? rejectRequest('活动不存在')
  if (event.shareCode !== shareCode) rejectRequest('活动链接已失效，请联系助教重新获取')
  const entry = entries(db).get(key) ?? { eventId }
  entries(db).set(key, entry)
  return entry
}

function createEntryResponse(call: Call): Complete<ReleaseEventEntry> {
  const { eventId, answers, displayName, avatarUrl, ticketNo } = findEntry(call)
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
    assistantQrCodeUrl: getQrCodePath(
      `${call.origin}/pages/home/releaseEvent/ReleaseEvent?activityId=${eventId}&shareCode=${shareCode}`,
    ),
  }
}

/** Returns an answer to each question. Options that a question doesn't have are left out. */
function parseAnswers(json: string): EventAnswer[] {
  try {
    const sentAnswers = JSON.parse(json) as EventAnswer[]
    return QUESTIONS.map(({ id, options }) => {
      const selectedIds = sentAnswers.find(({ questionId }) => questionId === id)?.optionIds
      const optionIds = options.map((option) => option.id).filter((optionId) => selectedIds?.includes(optionId))
      return { questionId: id, optionIds }
    })
  } catch {
    return rejectRequest('问卷内容有误')
  }
}

function saveProfile(entry: Entry, { displayName = '', avatarUrl = '' }: Call['fields']) {
  if (!entry.answers) rejectRequest('请先填写问卷')
  const isNameValid = displayName && displayName.length <= MAX_NAME_LENGTH
  if (!isNameValid || !avatarUrl) rejectRequest('请填写姓名并上传头像')
  if (findForbiddenWords(displayName).length) rejectForbiddenWords()
  Object.assign(entry, { displayName, avatarUrl })
}
