import { ITEM_TYPE } from '../../src/apis/records/player'
import { defineEndpoints, type Call } from '../core/endpoints'
import { addHelper, getCampProgress, getCampStudyCount, isUnlocked } from '../database/lessons/campProgress'
import { camps, findCampLesson, findStage, getPublishedLessons, type CampLesson } from '../database/lessons/camps'
import { getUserFields } from '../database/lessons/responseFields'
import { toHtml } from '../database/lessons/toHtml'
import { definePlaylist } from '../database/player/playlists'
import { recordFinishedItem } from '../database/reports/reports'
import { requireOpenCamp, requireUnlockedLesson } from './campAccess'

/** Training camps and their lessons. How users unlock the lessons is in `campUnlocking.endpoints.ts`. */

const POINTS_PER_LESSON = 10

// The player asks for the items of a playlist in the reverse order. The lessons of a camp have to be played in the
// order of the list on screen, so they are reversed here as well.
definePlaylist(ITEM_TYPE.CAMP_LESSON, (request) => {
  const { trainingId } = requireUnlockedLesson(request, request.fields.id)
  const progress = getCampProgress(request.db, request.userId)
  const lessons = getPublishedLessons(requireOpenCamp(trainingId))
  return lessons.filter((lesson) => isUnlocked(progress, lesson)).reverse()
})

export default defineEndpoints({
  getTrainingList: () => ({
    trainingList: camps.map(({ id, isOpen, cover, title }) => ({
      trainingId: id,
      enable: Number(isOpen),
      coverImgUrl: cover,
      trainingTitle: title,
    })),
  }),

  getZarvicTrainingIntroduction: ({ fields, origin }) => {
    const { introduction, cover } = requireOpenCamp(fields.trainingId)
    return { introduction: toHtml(introduction, origin), mainImgUrl: cover }
  },

  getZarvicCourseList: (call) => {
    const { db, user, fields } = call
    const camp = requireOpenCamp(fields.trainingId)
    // Opening a friend's invitation helps the friend to unlock the stage.
    const invitationStage = findStage(camp, fields.stageId)
    if (user && invitationStage) addHelper(db, Number(fields.shareId), user.userId, invitationStage)

    const { finishedLessonIds } = getCampProgress(db, user?.userId)
    const lessons = getPublishedLessons(camp)
    const finishedLessons = lessons.filter(({ id }) => finishedLessonIds.has(id))
    return {
      title: camp.title,
      mainImgUrl: camp.cover,
      total: lessons.length,
      integral: POINTS_PER_LESSON * finishedLessons.length,
      shareDescribe: camp.subtitle,
      shareImgUrl: camp.cover,
      stageBeanList: camp.stages.map((stage) => {
        const stageLessons = lessons.filter((lesson) => lesson.stage === stage)
        return {
          stageId: stage.id,
          stageName: stage.name,
          stageTotal: stageLessons.length,
          courseBeanList: stageLessons.map((lesson) => toLessonRow(call, lesson)),
        }
      }),
    }
  },

  zarvicCourseDetail: (call) => {
    const { origin, fields } = call
    const lesson = getLessonToShow(call, fields.courseId)
    const { cover, path, video, expert } = lesson
    // Two of the fields have other names here than for other lessons.
    const { userAttention, unconcernedImage, ...otherUserFields } = getUserFields(call)
    return {
      ...otherUserFields,
      attention: userAttention,
      unconcernImage: unconcernedImage,
      shelves: lesson.isPublished,
      trainingId: lesson.trainingId,
      stageId: lesson.stage.id,
      courseTitle: lesson.title,
      content: toHtml(lesson.text, origin),
      detailImgUrl: cover,
      playAddress: path && origin + path,
      duration: lesson.seconds,
      playAddressVideo: video && origin + video.path,
      durationVideo: video?.seconds,
      videoImg: video && cover,
      lecturerName: expert.name,
      lecturerHeadImgUrl: expert.avatar,
      createTime: lesson.publishedAt,
      showRecommend: true,
      shareDescribe: requireOpenCamp(lesson.trainingId).subtitle,
      shareImgUrl: cover,
    }
  },

  // Guests can listen to the first lesson. The server doesn't store their progress, but accepts their reports: if it
  // rejected them, the app would open the login page.
  addZarvicTrainingStudyLog: (call) => {
    const { id } = requireUnlockedLesson(call, call.fields.courseId)
    getCampProgress(call.db, call.user?.userId).startedLessonIds.add(id)
  },
  completeCampLesson: (call) => {
    const { db, user, fields } = call
    const { id } = requireUnlockedLesson(call, fields.courseId)
    const { startedLessonIds, finishedLessonIds } = getCampProgress(db, user?.userId)
    startedLessonIds.add(id)
    finishedLessonIds.add(id)
    if (user) recordFinishedItem(db, user.userId, 'camp', id)
  },
})

function toLessonRow({ db, user, origin }: Call, lesson: CampLesson) {
  const progress = getCampProgress(db, user?.userId)
  const isLessonUnlocked = isUnlocked(progress, lesson)
  return {
    courseId: lesson.id,
    title: lesson.title,
    videoExist: Boolean(lesson.video),
    readCount: getCampStudyCount(db, lesson),
    unlockCourse: isLessonUnlocked,
    // The server's name is misleading: the field says whether the user has studied the lesson.
    canRead: progress.finishedLessonIds.has(lesson.id),
    playAddress: isLessonUnlocked && lesson.path ? origin + lesson.path : '',
  }
}

/** The app also gets the records of withdrawn lessons, and tells the user that they were withdrawn. */
function getLessonToShow(call: Call, id: string): CampLesson {
  const lesson = findCampLesson(id)
  const isWithdrawn = lesson && !lesson.isPublished
  return isWithdrawn ? lesson : requireUnlockedLesson(call, id)
}
