import { STUDENT_ORDER } from '@/apis/records/tickets'

export const ORDER_STATES: Partial<Record<number, { label: string; colour: string }>> = {
  [STUDENT_ORDER.DEPOSIT]: { label: '已付订金', colour: '#EEA22B' },
  [STUDENT_ORDER.OPEN]: { label: '未交付', colour: 'var(--brand)' },
  [STUDENT_ORDER.DONE]: { label: '已完成', colour: '#AAAAAA' },
  [STUDENT_ORDER.REFUNDED]: { label: '已退款', colour: '#ED6060' },
}

/** The order of a student who turned out to have deregistered, left for the list below. */
export const GONE_ORDER = 'logoutOrderId'

export const NO_TICKETS = { text: '暂无门票哦~', picture: '/static/offline/ticket_empty.png' }
