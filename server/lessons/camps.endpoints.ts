import { ITEM_TYPE } from '../../src/apis/records/player'
import { CAMP_ERROR, UNLOCK_VERDICT, type CampQuestion } from '../../src/apis/records/lessons'
import { getPerson } from '../database/circle/people'
import { defineEndpoints, rejectRequest, rejectWithCode, type Call, type Complete } from '../core/endpoints'
import { definePlaylist } from '../database/player/playlists'
import { friendsFor, help, isOpen, learnersOf, progressOf, verdictOn } from '../database/lessons/campProgress'
import { campLessonOf, campOf, camps, lessonsOf, type Camp } from '../database/lessons/camps'
import { html } from '../database/lessons/content'
import { readerFields } from '../database/lessons/fields'
import type { QuestionText } from '../database/lessons/texts/camps'
import { recordFinishedItem } from '../database/reports/reports'

/** Training camps, whose lessons have to be unlocked one after the other. */

const POINTS_PER_LESSON = 10

type Requester = Pick<Call, 'db' | 'user'>
const getProgress = ({ db, user }: Requester) => progressOf(db, user?.userId)

// The next functions reject the request if the user may not see what it is about.

function getOpenCamp(id: number | string): Camp {
  const camp = campOf(id)
  if (!camp) rejectWithCode(CAMP_ERROR.CLOSED, '训练营不存在')
  if (!camp.open) rejectWithCode(CAMP_ERROR.CLOSED, '训练营未开启')
  return camp
}
function getLesson(id: string) {
  const lesson = campLessonOf(id)
  if (!lesson) rejectWithCode(CAMP_ERROR.LESSON_CHANGED, '课程不存在')
  if (!lesson.onShelf) rejectWithCode(CAMP_ERROR.LESSON_CHANGED, '该课程已下架')
  getOpenCamp(lesson.trainingId)
  return lesson
}
function getUnlockedLesson(requester: Requester, id: string) {
  const lesson = getLesson(id)
  if (!isOpen(getProgress(requester), lesson)) rejectRequest('这节课还没有解锁')
  return lesson
}
/** The quiz is available when it can unlock the lesson, and also afterwards. */
function getLessonWithQuiz(call: Call) {
  call.requireUser()
  const lesson = getLesson(call.fields.courseId)
  const verdict = verdictOn(getProgress(call), lesson)
  if (verdict !== UNLOCK_VERDICT.QUIZ && verdict !== UNLOCK_VERDICT.OPEN) rejectRequest('请按顺序解锁课程')
  return { ...lesson, quiz: lesson.quiz ?? rejectRequest('这节课没有小测验') }
}

const findStage = ({ stages }: Camp, stageId: string) => stages.find(({ id }) => id === Number(stageId))

// The player always requests the order "desc" for these lessons, but has to follow the list, which starts with the
// first one.
definePlaylist(ITEM_TYPE.CAMP_LESSON, (request) => {
  const { trainingId } = getUnlockedLesson(request, request.fields.id)
  const lessons = lessonsOf(getOpenCamp(trainingId))
  return lessons.filter((lesson) => isOpen(getProgress(request), lesson)).reverse()
})

function getZarvicCourseList(call: Call) {
  const { db, user, fields, origin } = call
  const camp = getOpenCamp(fields.trainingId)
  // Opening a friend's invitation helps the friend to unlock the stage.
  const invitationStage = findStage(camp, fields.stageId)
  if (user && invitationStage) help(db, Number(fields.shareId), user.userId, invitationStage)

  const progress = getProgress(call)
  const lessons = lessonsOf(camp)
  return {
    title: camp.title,
    mainImgUrl: camp.cover,
    total: lessons.length,
    integral: POINTS_PER_LESSON * lessons.filter(({ id }) => progress.finished.has(id)).length,
    shareDescribe: camp.line,
    shareImgUrl: camp.cover,
    stageBeanList: camp.stages.map((stage) => {
      const stageLessons = lessons.filter((lesson) => lesson.stage === stage)
      return {
        stageId: stage.id,
        stageName: stage.name,
        stageTotal: stageLessons.length,
        courseBeanList: stageLessons.map((lesson) => ({
          courseId: lesson.id,
          title: lesson.title,
          videoExist: Boolean(lesson.video),
          readCount: learnersOf(db, lesson),
          unlockCourse: isOpen(progress, lesson),
          canRead: progress.finished.has(lesson.id),
          playAddress: isOpen(progress, lesson) && lesson.path ? origin + lesson.path : '',
        })),
      }
    }),
  }
}

function zarvicCourseDetail(call: Call) {
  const { origin, fields } = call
  const requestedLesson = campLessonOf(fields.courseId)
  // The app gets the record of a withdrawn lesson, too, and tells the user about it.
  const isWithdrawn = requestedLesson?.onShelf === false
  const lesson = isWithdrawn ? requestedLesson : getUnlockedLesson(call, fields.courseId)
  const { trainingId, stage, title, text, cover, path, seconds, video, expert, created, onShelf } = lesson
  const { userAttention, unconcernedImage, ...reader } = readerFields(call)
  return {
    ...reader,
    shelves: onShelf,
    trainingId,
    stageId: stage.id,
    courseTitle: title,
    content: html(text, origin),
    detailImgUrl: cover,
    playAddress: path && origin + path,
    duration: seconds,
    playAddressVideo: video && origin + video.path,
    durationVideo: video?.seconds,
    videoImg: video && cover,
    lecturerName: expert.name,
    lecturerHeadImgUrl: expert.avatar,
    createTime: created,
    attention: userAttention,
    unconcernImage: unconcernedImage,
    showRecommend: true,
    shareDescribe: getOpenCamp(trainingId).line,
    shareImgUrl: cover,
  }
}

/** A question's text is a list: the question, and then the answers. An asterisk marks the right one. */
const toQuestion = ([name, ...answers]: QuestionText, index: number): Complete<CampQuestion> => ({
  problemId: index + 1,
  name,
  answers: answers.map((answer) => ({ title: answer.replace('*', '') })),
  rightAnswers: 'ABCD'[answers.findIndex((answer) => answer.startsWith('*'))],
})

export default defineEndpoints({
  getTrainingList: () => ({
    trainingList: camps.map(({ id, open, cover, title }) => ({
      trainingId: id,
      enable: Number(open),
      coverImgUrl: cover,
      trainingTitle: title,
    })),
  }),
  getZarvicTrainingIntroduction: ({ fields, origin }) => {
    const { about, cover } = getOpenCamp(fields.trainingId)
    return { introduction: html(about, origin), mainImgUrl: cover }
  },
  getZarvicCourseList,
  zarvicCourseDetail,

  judgeZarvicTrainingClickCourse: (call) => {
    call.requireUser()
    const lesson = getLesson(call.fields.courseId)
    if (lesson.stage.id !== Number(call.fields.stageId)) rejectWithCode(CAMP_ERROR.STAGE_CHANGED, '课程安排有调整')
    return { value: verdictOn(getProgress(call), lesson) }
  },
  getZarvicTrainingShareStageInfo: (call) => {
    const { db, fields } = call
    call.requireUser()
    const camp = getOpenCamp(fields.trainingId)
    const stage = findStage(camp, fields.stageId) ?? rejectWithCode(CAMP_ERROR.STAGE_CHANGED, '课程安排有调整')
    const friends = friendsFor(getProgress(call), stage)
    return {
      totalShareCount: stage.friends,
      surplusShareCount: stage.friends - friends.length,
      headImgList: friends.map((friendId) => getPerson(db, friendId).headImgUrl),
    }
  },

  unlockQuestion: (call) => {
    const { cover, quiz } = getLessonWithQuiz(call)
    return { mainImgUrl: cover, problemList: quiz.map(toQuestion) }
  },
  zarvicSubmitAnswer: (call) => {
    const { id } = getLessonWithQuiz(call)
    getProgress(call).passed.add(id)
  },

  // Guests can listen to the first lesson. An error for their reports would lead them to the login page.
  addZarvicTrainingStudyLog: (call) => {
    const { id } = getUnlockedLesson(call, call.fields.courseId)
    getProgress(call).begun.add(id)
  },
  completeCampLesson: (call) => {
    const { id } = getUnlockedLesson(call, call.fields.courseId)
    const progress = getProgress(call)
    progress.begun.add(id)
    progress.finished.add(id)
    if (call.user) recordFinishedItem(call.db, call.user.userId, 'camp', id)
  },
})
