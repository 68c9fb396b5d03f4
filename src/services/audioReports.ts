import {
  addPlayCounts,
  completeCourse,
  addZarvicTrainingStudyLog,
  saveStudyTime,
  studyDuration,
} from '@/apis/listening'
import { type Fields } from '@/apis/http'
import { isAppInForeground } from '@/platform/appState'
import { askForRating } from '@/platform/rating'
import { storage } from '@/platform/storage'
import { isIos } from '@/platform/system'
import { getKind, onPlayerEvent, type Item, type PlayerEvent } from '@/store/player'
import { CAMP_LESSON_TYPE, CLASS_LESSON_TYPE, LECTURE_STORY_TYPE, TEAM_COURSE_TYPE } from '@/store/player/kinds'
import { reportTask } from './campaign'
import { reportFinishedCampLesson } from './campLessons'
import { upStudentTime } from './studyTime'

/** Tells the server what the user listens to. A report that fails is dropped: it must never disturb the playback. */

const MIN_REPORTED_SECONDS = 60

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
        return reportCompletion(event.item)
      case 'itemChanged':
      case 'listEnded':
      case 'playerClosed':
        return reportListeningTime(event)
    }
  })
}

/** An item and its recording have play counts of their own. */
function reportPlay(item: Item) {
  const { reportedAs } = getKind(item)
  const increaseCount = (pkId: number, type: string) => {
    if (pkId > 0) ignoreFailure(addPlayCounts({ pkId, type }))
  }
  if (item.type === CAMP_LESSON_TYPE) ignoreFailure(addZarvicTrainingStudyLog({ courseId: item.id }))
  if (!reportedAs) return
  if (reportedAs !== 'audio') increaseCount(item.id, reportedAs)
  if (item.type !== TEAM_COURSE_TYPE) increaseCount(item.audioId, 'audio')
}

function reportCompletion(item: Item) {
  // Only the item's own type counts: the weekly news fulfil no campaign task, whatever they hold.
  const { campaignTask } = getKind({ type: item.type })
  if (campaignTask) reportTask(campaignTask)

  const { reportedAs } = getKind(item)
  if (item.type === CAMP_LESSON_TYPE) ignoreFailure(reportFinishedCampLesson(item.id))
  else if (reportedAs) void upStudentTime(item.id, reportedAs === 'team' ? 'course' : reportedAs)

  askForRatingOnce()
}

function askForRatingOnce() {
  if (!isIos() || !isAppInForeground() || storage.get('showIosScore') === 1) return
  storage.set('showIosScore', 1)
  ignoreFailure(askForRating())
}

function reportListeningTime(event: PlayerEvent) {
  const { type, item, position } = event
  const { timeReport } = getKind(item)
  const studyTime = Math.floor(position)
  if (!timeReport || studyTime < MIN_REPORTED_SECONDS) return
  if (item.type === LECTURE_STORY_TYPE && type === 'listEnded') return
  if (timeReport === 'practice') reportPracticeTime(event, studyTime)
  else reportStudyTime(event, studyTime)
}

function reportPracticeTime({ type, item, wasPlayedToEnd }: PlayerEvent, studyTime: number) {
  const fields: Fields = {
    studentId: item.studentId,
    studyTime,
    courseId: item.id,
    fullStudy: wasPlayedToEnd ? 1 : 0,
    activiteId: item.activityId,
  }
  if (item.type === CLASS_LESSON_TYPE && type === 'listEnded' && item.practicalApiType)
    fields.type = item.practicalApiType
  ignoreFailure(saveStudyTime(fields, { ignoreToast: true }))
}

function reportStudyTime({ item, duration }: PlayerEvent, studyTime: number) {
  ignoreFailure(studyDuration({ duration: studyTime }, { ignoreToast: true }))
  if (!item.courseBeFree || !item.columnId) return
  const isFullyStudied = studyTime >= Math.floor(duration) - 1
  ignoreFailure(
    completeCourse({
      columnId: item.columnId,
      courseId: item.id,
      type: 1,
      studyTime,
      fullStudy: isFullyStudied ? 1 : 0,
    }),
  )
}

function ignoreFailure(request: Promise<unknown>) {
  request.catch(() => undefined)
}
