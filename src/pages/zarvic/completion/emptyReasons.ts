/** Why the server has no list of students to send, and what the page shows in its place. */
export const EMPTY_REASON_TITLES = {
  NOT_OPEN: '作业尚未开放',
  NO_DAY: '本期暂无学习安排',
  NO_ASSIGNMENT: '这一天暂无可统计作业',
}
