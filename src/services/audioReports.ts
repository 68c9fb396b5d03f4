/** Tells the server what the user listens to. The playback goes on even if a report fails. */

import type { Fields } from '@/apis/http'
import { ITEM_TYPE } from '@/apis/records/player'
import {
  addPlayCounts,
  reportCampLessonStart,
  reportCourseProgress,
  reportClassStudyTime,
  addToTotalStudyTime,
} from '@/apis/reports'
import { getTypeSettings, onPlayerEvent, type Item, type PlayerEvent } from '@/store/player'
import { undefinedOnError } from '@/utils/wait'
import { reportTask } from './campaign'
import { reportFinishedCampLesson } from './campLessons'
import { askForRatingOnce } from './ratingPrompt'
import { MIN_REPORTED_SECONDS, upStudentTime as reportCompletedItem } from './studyTime'

let hasStarted = false

/** Called by every mini player. The first call starts the reports, which then continue until the app ends. */
export function startListeningReports() {
  if (hasStarted) return
  hasStarted = true
  onPlayerEvent((event) => {
    switch (event.type) {
      case 'started':
        reportPlay(event.item)
        break
      case 'ended':
        reportCompletion(event.item)
        askForRatingOnce()
        break
      // These three events are about the item that has just stopped, not about the one that may follow.
      case 'itemChanged':
      case 'listEnded':
      case 'playerClosed':
        reportListeningTime(event)
        break
    }
  })
}

function reportPlay(item: Item) {
  if (item.type === ITEM_TYPE.CAMP_LESSON) void undefinedOnError(reportCampLessonStart({ courseId: item.id }))

  // The server counts the plays of an item and those of its recording separately. An item of the type `audio` is a
  // recording itself. For team courses, only the item counts.
  const { reportedAs: reportedType } = getTypeSettings(item)
  if (!reportedType) return
  if (reportedType !== 'audio') countPlay(item.id, reportedType)
  if (item.type !== ITEM_TYPE.TEAM_COURSE) countPlay(item.audioId, 'audio')
}

function countPlay(pkId: number, type: string) {
  const hasId = pkId > 0
  if (hasId) void undefinedOnError(addPlayCounts({ pkId, type }))
}

function reportCompletion(item: Item) {
  const { campaignTask, reportedAs: reportedType } = getTypeSettings(item)
  // An entry of the weekly news completes no task, even if it contains a course.
  if (campaignTask && item.type !== ITEM_TYPE.WEEKLY_NEWS) void reportTask(campaignTask)

  if (item.type === ITEM_TYPE.CAMP_LESSON) {
    void undefinedOnError(reportFinishedCampLesson(item.id))
  } else if (reportedType) {
    // Play counts have a type of their own for team courses, but completed ones are courses like all others.
    void reportCompletedItem(item.id, reportedType === 'team' ? 'course' : reportedType)
  }
}

/** If the server rejects a study time, the user doesn't see its message. The other reports show theirs. */
const NO_TOAST = { ignoreToast: true }

function reportListeningTime(event: PlayerEvent) {
  const { type, item, position } = event
  const { timeReport } = getTypeSettings(item)
  // The server expects the last position as the study time, even if the user has skipped parts.
  const studyTime = Math.floor(position)
  if (!timeReport || studyTime < MIN_REPORTED_SECONDS) return
  // The server expects no time for the last story of a list.
  if (item.type === ITEM_TYPE.CONTEST_STORY && type === 'listEnded') return
  if (timeReport === 'practice') reportClassTime(event, studyTime)
  else reportStudyTime(event, studyTime)
}

/** Reports how long the user has studied a course of a practical class. */
function reportClassTime({ type, item, wasPlayedToEnd }: PlayerEvent, studyTime: number) {
  const fields: Fields = {
    studentId: item.studentId,
    studyTime,
    courseId: item.id,
    fullStudy: wasPlayedToEnd ? 1 : 0,
    activiteId: item.activityId, // the server's spelling
  }
  // The server expects the code for the lesson's content only after the last lesson of a list.
  const isLastLesson = item.type === ITEM_TYPE.CLASS_LESSON && type === 'listEnded'
  if (isLastLesson && item.practicalApiType) fields.type = item.practicalApiType
  void undefinedOnError(reportClassStudyTime(fields, NO_TOAST))
}

/** `type` of a report about an audio. The report about a course's video has another. */
const AUDIO_REPORT = 1

/**
 * Adds to the user's total study time. If the user may study the whole course, also reports how much of it they have
 * listened to.
 */
function reportStudyTime({ item, duration }: PlayerEvent, studyTime: number) {
  void undefinedOnError(addToTotalStudyTime({ duration: studyTime }, NO_TOAST))
  const { courseBeFree: mayStudyWholeCourse, columnId } = item
  if (!mayStudyWholeCourse || !columnId) return
  // The phone may report the last position up to a second before the end.
  const isFullyStudied = studyTime >= Math.floor(duration) - 1
  const report = reportCourseProgress({
    columnId,
    courseId: item.id,
    type: AUDIO_REPORT,
    studyTime,
    fullStudy: isFullyStudied ? 1 : 0,
  })
  void undefinedOnError(report)
}
