/** The props of `EmptyState` for a list without tickets. */
export const NO_TICKETS = { text: '暂无门票哦~', picture: '/static/offline/ticket_empty.png' }
