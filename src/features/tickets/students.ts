import { STUDENT_ORDER_STATUS } from '@/apis/records/tickets'

/** How staff see the orders of their students. */
export const STUDENT_ORDER_LABELS: Partial<Record<number, { label: string; colour: string }>> = {
  [STUDENT_ORDER_STATUS.DEPOSIT]: { label: '已付订金', colour: '#EEA22B' },
  [STUDENT_ORDER_STATUS.OPEN]: { label: '未交付', colour: 'var(--brand)' },
  [STUDENT_ORDER_STATUS.DONE]: { label: '已完成', colour: '#AAAAAA' },
  [STUDENT_ORDER_STATUS.REFUNDED]: { label: '已退款', colour: '#ED6060' },
}

/** For `EmptyState`. */
export const NO_TICKETS = { text: '暂无门票哦~', picture: '/static/offline/ticket_empty.png' }
