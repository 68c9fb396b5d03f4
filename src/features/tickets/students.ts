import { STUDENT_ORDER_STATUS } from '@/apis/records/studentOrders'

/** How the status of a student's order is shown to salespeople, by `STUDENT_ORDER_STATUS`. */
export const STUDENT_ORDER_LABELS: Partial<Record<number, { label: string; color: string }>> = {
  [STUDENT_ORDER_STATUS.DEPOSIT]: { label: '已付订金', color: '#EEA22B' },
  [STUDENT_ORDER_STATUS.OPEN]: { label: '未交付', color: 'var(--brand)' },
  [STUDENT_ORDER_STATUS.DONE]: { label: '已完成', color: '#AAAAAA' },
  [STUDENT_ORDER_STATUS.REFUNDED]: { label: '已退款', color: '#ED6060' },
}
