import {
  addPlayCounts,
  completeCourse,
  addZarvicTrainingStudyLog,
  saveStudyTime,
  studyDuration,
} from '@/apis/listening'
import { type Fields } from '@/apis/http'
import { appShown } from '@/platform/appState'
import { askForRating } from '@/platform/rating'
import { storage } from '@/platform/storage'
import { isIos } from '@/platform/system'
import { kindOf, onMoment, type Item, type Moment } from '@/store/player'
import { TEAM, TRAINING } from '@/store/player/kinds'
import { reportTask } from './campaign'
import { finishCampLesson } from './campLessons'
import { upStudentTime } from './studyTime'

/** What the server learns of listening. A report that fails never stops the sound. */

const SHORTEST = 60
const PRACTICE = 11
const LECTURE = 13
const quietly = (sent: Promise<unknown>) => {
  sent.catch(() => undefined)
}

let running = false
/** Begins with the first mini player and goes on as long as the app runs. */
export function reportListening() {
  if (running) return
  running = true
  onMoment((moment) => {
    if (moment.what === 'started') countPlay(moment.item)
    if (moment.what === 'ended') reportEnd(moment.item)
    if (moment.what === 'left' || moment.what === 'over' || moment.what === 'closed') reportTime(moment)
  })
}

function countPlay(item: Item) {
  const { word } = kindOf(item)
  const count = (pkId: number, type: string) => {
    if (pkId > 0) quietly(addPlayCounts({ pkId, type }))
  }
  if (item.type === TRAINING) quietly(addZarvicTrainingStudyLog({ courseId: item.id }))
  if (!word) return
  if (word !== 'audio') count(item.id, word)
  if (item.type !== TEAM) count(item.audioId, 'audio')
}

function reportEnd(item: Item) {
  const { word } = kindOf(item)
  fulfilTask(item)
  if (item.type === TRAINING) quietly(finishCampLesson(item.id))
  else if (word) void upStudentTime(item.id, word === 'team' ? 'course' : word)
  if (isIos() && appShown() && storage.get('showIosScore') !== 1) {
    storage.set('showIosScore', 1)
    quietly(askForRating())
  }
}

/** Rows of the weekly news do no task, whatever they hold. */
function fulfilTask({ type }: Item) {
  const { task } = kindOf({ type })
  if (task) reportTask(task)
}

function reportTime({ what, item, position, duration, whole }: Moment) {
  const { time } = kindOf(item)
  const studyTime = Math.floor(position)
  if (!time || studyTime < SHORTEST || (item.type === LECTURE && what === 'over')) return
  if (time === 'practice') {
    const record: Fields = {
      studentId: item.studentId,
      studyTime,
      courseId: item.id,
      fullStudy: whole ? 1 : 0,
      activiteId: item.activityId,
    }
    if (item.type === PRACTICE && what === 'over' && item.practicalApiType) record.type = item.practicalApiType
    return quietly(saveStudyTime(record, { ignoreToast: true }))
  }
  quietly(studyDuration({ duration: studyTime }, { ignoreToast: true }))
  if (item.courseBeFree && item.columnId) {
    quietly(
      completeCourse({
        columnId: item.columnId,
        courseId: item.id,
        type: 1,
        studyTime,
        fullStudy: studyTime >= Math.floor(duration) - 1 ? 1 : 0,
      }),
    )
  }
}
