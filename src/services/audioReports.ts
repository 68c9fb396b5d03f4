/**
 * Tells the server what the user listens to. Failed reports are ignored, since they must never disturb the playback.
 */

import type { Fields } from '@/apis/http'
import { ITEM_TYPE } from '@/apis/records/player'
import { addPlayCounts, completeCourse, addZarvicTrainingStudyLog, saveStudyTime, studyDuration } from '@/apis/reports'
import { getTypeSettings, onPlayerEvent, type Item, type PlayerEvent } from '@/store/player'
import { undefinedOnError } from '@/utils/wait'
import { reportTask } from './campaign'
import { reportFinishedCampLesson } from './campLessons'
import { askForRatingOnce } from './ratingPrompt'
import { MIN_REPORTED_SECONDS, upStudentTime } from './studyTime'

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
      // The next events are about the item that has just stopped, not about the one that may follow.
      case 'itemChanged':
      case 'listEnded':
      case 'playerClosed':
        reportListeningTime(event)
        break
    }
  })
}

function reportPlay(item: Item) {
  if (item.type === ITEM_TYPE.CAMP_LESSON) void undefinedOnError(addZarvicTrainingStudyLog({ courseId: item.id }))

  // The server counts the plays of an item and those of its recording separately.
  // Team courses have only the first count.
  const { reportedAs } = getTypeSettings(item)
  if (!reportedAs) return
  if (reportedAs !== 'audio') countPlay(item.id, reportedAs)
  if (item.type !== ITEM_TYPE.TEAM_COURSE) countPlay(item.audioId, 'audio')
}

function countPlay(pkId: number, type: string) {
  const hasId = pkId > 0
  if (hasId) void undefinedOnError(addPlayCounts({ pkId, type }))
}

function reportCompletion(item: Item) {
  const { campaignTask, reportedAs } = getTypeSettings(item)
  // An entry of the weekly news fulfills no task, even if it contains a course.
  if (campaignTask && item.type !== ITEM_TYPE.WEEKLY_NEWS) void reportTask(campaignTask)

  if (item.type === ITEM_TYPE.CAMP_LESSON) {
    void undefinedOnError(reportFinishedCampLesson(item.id))
  } else if (reportedAs) {
    // The server counts the plays of team courses separately, but not their completion.
    void upStudentTime(item.id, reportedAs === 'team' ? 'course' : reportedAs)
  }
}

/** The user doesn't wait for the reports of the listening time, so they never see why the server rejects one. */
const WITHOUT_MESSAGE = { ignoreToast: true }

/** The server gets the position in the recording as the listening time. */
function reportListeningTime(event: PlayerEvent) {
  const { type, item, position } = event
  const { timeReport } = getTypeSettings(item)
  const studyTime = Math.floor(position)
  if (!timeReport || studyTime < MIN_REPORTED_SECONDS) return
  // The server expects no time for the last story of a list.
  if (item.type === ITEM_TYPE.LECTURE_STORY && type === 'listEnded') return
  if (timeReport === 'practice') reportPracticeTime(event, studyTime)
  else reportStudyTime(event, studyTime)
}

/** For the courses of practical classes. */
function reportPracticeTime({ type, item, wasPlayedToEnd }: PlayerEvent, studyTime: number) {
  const fields: Fields = {
    studentId: item.studentId,
    studyTime,
    courseId: item.id,
    fullStudy: wasPlayedToEnd ? 1 : 0,
    activiteId: item.activityId, // the server's spelling
  }
  // The server expects this code only after the last lesson of a list.
  const isLastLesson = item.type === ITEM_TYPE.CLASS_LESSON && type === 'listEnded'
  if (isLastLesson && item.practicalApiType) fields.type = item.practicalApiType
  void undefinedOnError(saveStudyTime(fields, WITHOUT_MESSAGE))
}

/** `type` of a report about an audio. The report about a course's video has another. */
const AUDIO_REPORT = 1

/**
 * Adds to the user's total study time. If the user may study the whole course, also reports how much of it they have
 * listened to.
 */
function reportStudyTime({ item, duration }: PlayerEvent, studyTime: number) {
  void undefinedOnError(studyDuration({ duration: studyTime }, WITHOUT_MESSAGE))
  const { courseBeFree: mayStudyWholeCourse, columnId } = item
  if (!mayStudyWholeCourse || !columnId) return
  // The phone may report the last position up to a second before the end.
  const isFullyStudied = studyTime >= Math.floor(duration) - 1
  const report = completeCourse({
    columnId,
    courseId: item.id,
    type: AUDIO_REPORT,
    studyTime,
    fullStudy: isFullyStudied ? 1 : 0,
  })
  void undefinedOnError(report)
}
