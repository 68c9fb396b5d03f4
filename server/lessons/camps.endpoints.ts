import { CAMP_REFUSAL, VERDICT, type CampQuestion } from '../../src/apis/records/lessons'
import { personOf } from '../world/circle/people'
import { family, refuse, type Call, type Said } from '../core/family'
import { shelve } from '../world/player/audio'
import { friendsFor, help, isOpen, learnersOf, progressOf, verdictOn } from '../world/lessons/campProgress'
import { campLessonOf, campOf, camps, lessonsOf, type Camp } from '../world/lessons/camps'
import { html } from '../world/lessons/content'
import { readerFields } from '../world/lessons/fields'
import type { QuestionText } from '../world/lessons/texts/camps'
import { finishLesson } from '../world/reports/reports'

const PLAY_TYPE = 14
const POINTS_A_LESSON = 10

type Asker = Pick<Call, 'world' | 'member'>
const mine = ({ world, member }: Asker) => progressOf(world, member?.userId)

function openCamp(id: number | string): Camp {
  const camp = campOf(id)
  return camp?.open ? camp : refuse(CAMP_REFUSAL.CLOSED, camp ? '训练营未开启' : '训练营不存在')
}
const stageOf = ({ stages }: Camp, id: string) => stages.find((one) => one.id === Number(id))

function offeredLesson(id: string) {
  const lesson = campLessonOf(id)
  if (!lesson?.onShelf) refuse(CAMP_REFUSAL.LESSON_CHANGED, lesson ? '该课程已下架' : '课程不存在')
  openCamp(lesson.trainingId)
  return lesson
}
function unlockedLesson(asker: Asker, id: string) {
  const lesson = offeredLesson(id)
  return isOpen(mine(asker), lesson) ? lesson : refuse(1, '这节课还没有解锁')
}
/** A quiz can be had once it is due, and again after it was passed. */
function quizzedLesson(call: Call) {
  call.me()
  const lesson = offeredLesson(call.fields.courseId)
  const verdict = verdictOn(mine(call), lesson)
  if (verdict !== VERDICT.QUIZ && verdict !== VERDICT.OPEN) refuse(1, '请按顺序解锁课程')
  return { ...lesson, quiz: lesson.quiz ?? refuse(1, '这节课没有小测验') }
}

// The app asks for "desc" and means the order of the list.
shelve(PLAY_TYPE, (asked) => {
  const { trainingId } = unlockedLesson(asked, asked.fields.id)
  return lessonsOf(openCamp(trainingId))
    .filter((one) => isOpen(mine(asked), one))
    .reverse()
})

function courseList(call: Call) {
  const { world, member, fields, origin } = call
  const camp = openCamp(fields.trainingId)
  const invitedTo = stageOf(camp, fields.stageId)
  if (member && invitedTo) help(world, Number(fields.shareId), member.userId, invitedTo)
  const progress = mine(call)
  const lessons = lessonsOf(camp)
  return {
    title: camp.title,
    mainImgUrl: camp.cover,
    total: lessons.length,
    integral: POINTS_A_LESSON * lessons.filter(({ id }) => progress.finished.has(id)).length,
    shareDescribe: camp.line,
    shareImgUrl: camp.cover,
    stageBeanList: camp.stages.map((stage) => {
      const own = lessons.filter((one) => one.stage === stage)
      return {
        stageId: stage.id,
        stageName: stage.name,
        stageTotal: own.length,
        courseBeanList: own.map((one) => ({
          courseId: one.id,
          title: one.title,
          videoExist: Boolean(one.video),
          readCount: learnersOf(world, one),
          unlockCourse: isOpen(progress, one),
          canRead: progress.finished.has(one.id),
          playAddress: isOpen(progress, one) && one.path ? origin + one.path : '',
        })),
      }
    }),
  }
}

function detail(call: Call) {
  const { origin, fields } = call
  const found = campLessonOf(fields.courseId)
  const lesson = found?.onShelf === false ? found : unlockedLesson(call, fields.courseId)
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
    shareDescribe: openCamp(trainingId).line,
    shareImgUrl: cover,
  }
}

const question = ([name, ...answers]: QuestionText, place: number): Said<CampQuestion> => ({
  problemId: place + 1,
  name,
  answers: answers.map((words) => ({ title: words.replace('*', '') })),
  rightAnswers: 'ABCD'[answers.findIndex((words) => words.startsWith('*'))],
})

export default family({
  getTrainingList: () => ({
    trainingList: camps.map(({ id, open, cover, title }) => ({
      trainingId: id,
      enable: Number(open),
      coverImgUrl: cover,
      trainingTitle: title,
    })),
  }),
  getZarvicTrainingIntroduction: ({ fields, origin }) => {
    const { about, cover } = openCamp(fields.trainingId)
    return { introduction: html(about, origin), mainImgUrl: cover }
  },
  getZarvicCourseList: courseList,
  zarvicCourseDetail: detail,

  judgeZarvicTrainingClickCourse: (call) => {
    call.me()
    const lesson = offeredLesson(call.fields.courseId)
    if (lesson.stage.id !== Number(call.fields.stageId)) refuse(CAMP_REFUSAL.STAGE_CHANGED, '课程安排有调整')
    return { value: verdictOn(mine(call), lesson) }
  },
  getZarvicTrainingShareStageInfo: (call) => {
    const { world, fields } = call
    call.me()
    const stage =
      stageOf(openCamp(fields.trainingId), fields.stageId) ?? refuse(CAMP_REFUSAL.STAGE_CHANGED, '课程安排有调整')
    const friends = friendsFor(mine(call), stage)
    return {
      totalShareCount: stage.friends,
      surplusShareCount: stage.friends - friends.length,
      headImgList: friends.map((id) => personOf(world, id).headImgUrl),
    }
  },

  unlockQuestion: (call) => {
    const { cover, quiz } = quizzedLesson(call)
    return { mainImgUrl: cover, problemList: quiz.map(question) }
  },
  zarvicSubmitAnswer: (call) => {
    mine(call).passed.add(quizzedLesson(call).id)
  },

  // Guests listen, too: their reports are taken without a word, so that nobody is sent to the login for one.
  addZarvicTrainingStudyLog: (call) => {
    mine(call).begun.add(unlockedLesson(call, call.fields.courseId).id)
  },
  completeCampLesson: (call) => {
    const { id } = unlockedLesson(call, call.fields.courseId)
    mine(call).begun.add(id)
    mine(call).finished.add(id)
    if (call.member) finishLesson(call.world, call.member.userId, `camp ${id}`)
  },
})
