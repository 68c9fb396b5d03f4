/** Release events, their questionnaire, and the users who have registered. */

import type { EventAnswer, LaunchEventTicket } from '@/apis/records/releaseEvent'
import { defineTable } from '../core/database'

interface ReleaseEvent {
  /** Part of the link to the event. It proves that the user was invited. */
  shareCode: string
  editionText: string
  /** The organizers' own design of the ticket. Without it, the app uses its default design. */
  ticketTemplateUrl?: string
}

/** The events by their ids. */
export const EVENTS: Record<string, ReleaseEvent> = {
  41: { shareCode: 'spring', editionText: '第一期' },
  42: { shareCode: 'autumn', editionText: '第二期', ticketTemplateUrl: '/static/campaign/ticket-template.png' },
}

/** All events have the same questionnaire. */
export const QUESTIONS = [
  {
    id: 1,
    type: 'single',
    required: true,
    title: '您的孩子多大了？',
    options: [
      { id: 10, label: '0到3岁' },
      { id: 11, label: '4到6岁' },
      { id: 12, label: '7到12岁' },
      { id: 13, label: '13岁以上' },
    ],
  },
  {
    id: 2,
    type: 'multiple',
    required: true,
    title: '您最希望得到哪些帮助？',
    options: [
      { id: 20, label: '睡眠与作息' },
      { id: 21, label: '饮食与营养' },
      { id: 22, label: '情绪与沟通' },
    ],
  },
  {
    id: 3,
    type: 'single',
    required: false,
    title: '您用过AI工具吗？',
    options: [
      { id: 30, label: '经常用' },
      { id: 31, label: '偶尔用' },
      { id: 32, label: '还没用过' },
    ],
  },
]

/** What a user has sent for an event, and the number of their ticket. The API calls it an entry. */
export interface Registration extends Pick<LaunchEventTicket, 'displayName' | 'avatarUrl'> {
  answers?: Array<Required<EventAnswer>>
  eventId: string
  userId: number
  ticketNo?: number
}

export const getReleaseRegistrations = defineTable((): Registration[] => [])
