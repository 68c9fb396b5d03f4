/** The rows in which the app shows the content items of a learning day and their homework. */

import type { ZarvicContent, ZarvicLearningDay } from '@/apis/records/programme'
import { toList } from '@/utils/lists'
import { hasHomework } from './contents'
import { isMeeting } from './meeting'

/** A content item, or its homework. */
export interface ContentRow {
  content: ZarvicContent
  /** Whether the row stands for the homework of the content item, instead of the item itself. */
  homework: boolean
}

interface ZarvicDayRow extends ContentRow {
  key: string
}

/** Returns a row for each content item of a day. If an item has homework, the row of the homework follows. */
export const getDayRows = (day: ZarvicLearningDay): ZarvicDayRow[] =>
  toList(day.contents).flatMap((content) => {
    const contentRow = { key: String(content.id), content, homework: false }
    const homeworkRow = { key: `${content.id}-homework`, content, homework: true }
    return hasHomework(content) ? [contentRow, homeworkRow] : [contentRow]
  })

interface ZarvicLearningSection {
  key: string
  /** Whether the section consists of one meeting, which the server calls a live reminder. */
  reminder: boolean
  rows: ZarvicDayRow[]
}

/**
 * Groups the rows of a day into sections. Each meeting is a section of its own, without a row for its homework: the
 * card of the meeting shows both.
 */
export function groupIntoSections(day: ZarvicLearningDay): ZarvicLearningSection[] {
  const sections: ZarvicLearningSection[] = []
  for (const row of getDayRows(day)) {
    const isMeetingRow = isMeeting(row.content)
    if (isMeetingRow && row.homework) continue

    const lastSection = sections.at(-1)
    const canJoinLastSection = lastSection && !lastSection.reminder && !isMeetingRow
    if (canJoinLastSection) lastSection.rows.push(row)
    else sections.push({ key: row.key, reminder: isMeetingRow, rows: [row] })
  }
  return sections
}

// The platform's names for these functions.
export { getDayRows as zarvicDayRows, groupIntoSections as zarvicLearningSections }
