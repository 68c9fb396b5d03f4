import type { Fields } from '@/apis/http'
import { ITEM_TYPE } from '@/apis/records/player'
import { addPlayCounts, completeCourse, addZarvicTrainingStudyLog, saveStudyTime, studyDuration } from '@/apis/reports'
import { isAppInForeground } from '@/platform/appState'
import { askForRating } from '@/platform/rating'
import { defineStoredValue } from '@/platform/storedValue'
import { isIos } from '@/platform/system'
import { getKind, onPlayerEvent, type Item, type PlayerEvent } from '@/store/player'
import { reportTask } from './campaign'
import { reportFinishedCampLesson } from './campLessons'
import { upStudentTime } from './studyTime'

/**
 * Tells the server what the user listens to. Failed reports are ignored, since they must never disturb the playback.
 */

const MIN_REPORTED_SECONDS = 60
/** The user hasn't asked for these reports, so they don't see the server's message if it rejects one. */
const WITHOUT_MESSAGE = { ignoreToast: true }

let isReporting = false

/** Called by every mini player. The first call starts the reports, which then go on until the app ends. */
export function startListeningReports() {
  if (isReporting) return
  isReporting = true
  onPlayerEvent((event) => {
    switch (event.type) {
      case 'started':
        return reportPlay(event.item)
      case 'ended':
        reportCompletion(event.item)
        askForRatingOnce()
        return
      case 'itemChanged':
      case 'listEnded':
      case 'playerClosed':
        return reportListeningTime(event)
    }
  })
}

function reportPlay(item: Item) {
  if (item.type === ITEM_TYPE.CAMP_LESSON) ignoreFailure(addZarvicTrainingStudyLog({ courseId: item.id }))

  // The server counts the plays of an item and those of its recording separately.
  // Team courses have only the first count.
  const { reportedAs } = getKind(item)
  if (!reportedAs) return
  if (reportedAs !== 'audio') countPlay(item.id, reportedAs)
  if (item.type !== ITEM_TYPE.TEAM_COURSE) countPlay(item.audioId, 'audio')
}

function countPlay(pkId: number, type: string) {
  const hasId = pkId > 0
  if (hasId) ignoreFailure(addPlayCounts({ pkId, type }))
}

function reportCompletion(item: Item) {
  // An entry of the weekly news fulfills no task, even if it is a course. So `getKind`
  // doesn't get the entry's `resourceType`.
  const { campaignTask } = getKind({ type: item.type })
  if (campaignTask) reportTask(campaignTask)

  const { reportedAs } = getKind(item)
  if (item.type === ITEM_TYPE.CAMP_LESSON) ignoreFailure(reportFinishedCampLesson(item.id))
  else if (reportedAs) void upStudentTime(item.id, reportedAs === 'team' ? 'course' : reportedAs)
}

/** Whether iOS has asked the user to rate the app: 1 or missing. */
const ratingAskedFlag = defineStoredValue<1>('showIosScore')

function askForRatingOnce() {
  if (!isIos() || !isAppInForeground() || ratingAskedFlag.get() === 1) return
  ratingAskedFlag.set(1)
  ignoreFailure(askForRating())
}

function reportListeningTime(event: PlayerEvent) {
  const { type, item, position } = event
  const { timeReport } = getKind(item)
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
  const isLastLesson = item.type === ITEM_TYPE.CLASS_LESSON && type === 'listEnded'
  if (isLastLesson && item.practicalApiType) fields.type = item.practicalApiType
  ignoreFailure(saveStudyTime(fields, WITHOUT_MESSAGE))
}

/** `type` of a report about an audio. The report about a course's video has another. */
const AUDIO_REPORT = 1

/**
 * Adds to the user's total study time. For a course of a column, also reports how
 * much of the course the user has listened to.
 */
function reportStudyTime({ item, duration }: PlayerEvent, studyTime: number) {
  ignoreFailure(studyDuration({ duration: studyTime }, WITHOUT_MESSAGE))
  if (!item.courseBeFree || !item.columnId) return
  // The phone may report the last position up to a second before the end.
  const isFullyStudied = studyTime >= Math.floor(duration) - 1
  ignoreFailure(
    completeCourse({
      columnId: item.columnId,
      courseId: item.id,
      type: AUDIO_REPORT,
      studyTime,
      fullStudy: isFullyStudied ? 1 : 0,
    }),
  )
}

function ignoreFailure(request: Promise<unknown>) {
  request.catch(() => undefined)
}
