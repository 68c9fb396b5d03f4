import type { ZarvicContent, ZarvicLearningDay } from '@/apis/records/programme'
import { toList } from '@/utils/lists'
import { hasHomework } from './contents'
import { isMeeting } from './meeting'

/** The rows in which the app shows the content items of a learning day and their homework. */

interface ZarvicDayRow {
  key: string
  content: ZarvicContent
  /** Whether the row stands for the homework of the content item, instead of the item itself. */
  homework: boolean
}

/** Returns a row for each content item of a day, and another one for its homework. */
export const zarvicDayRows = (day: ZarvicLearningDay): ZarvicDayRow[] =>
  toList(day.contents).flatMap((content) => {
    const contentRow = { key: String(content.id), content, homework: false }
    const homeworkRow = { key: `${content.id}-homework`, content, homework: true }
    return hasHomework(content) ? [contentRow, homeworkRow] : [contentRow]
  })

interface ZarvicLearningSection {
  key: string
  /** Whether the section consists of one meeting. */
  reminder: boolean
  rows: ZarvicDayRow[]
}

/** Groups the rows of a day into sections. Each meeting is a section of its own. */
export function zarvicLearningSections(day: ZarvicLearningDay): ZarvicLearningSection[] {
  const sections: ZarvicLearningSection[] = []
  for (const row of zarvicDayRows(day)) {
    const isMeetingRow = isMeeting(row.content)
    if (isMeetingRow && row.homework) continue // The card of a meeting also shows its homework.
    const lastSection = sections.at(-1)
    const canJoinLastSection = !isMeetingRow && lastSection !== undefined && !lastSection.reminder
    if (canJoinLastSection) lastSection.rows.push(row)
    else sections.push({ key: row.key, reminder: isMeetingRow, rows: [row] })
  }
  return sections
}
