/** Training camps and their lessons. How users unlock the lessons is in `campUnlocking.endpoints.ts`. */

import { ITEM_TYPE } from '../../src/apis/records/player'
import { defineEndpoints, type Call } from '../core/endpoints'
import { requireOpenCamp, requireUnlockedLesson } from '../database/lessons/campAccess'
import {
  addHelper,
  getCampProgress,
  getCampStudyCount,
  isUnlocked,
  type CampProgress,
} from '../database/lessons/campProgress'
import {
  camps,
  findCampLesson,
  findStage,
  getPublishedLessons,
  type Camp,
  type CampLesson,
} from '../database/lessons/camps'
import { getUserFields } from '../database/lessons/responseFields'
import { toHtml } from '../database/lessons/toHtml'
import { definePlaylist } from '../database/player/playlists'
import { recordFinishedItem } from '../database/reports/reports'

/** The introductions of the camps mention this number as well. */
const POINTS_PER_LESSON = 10

// Playlists are played from the last item to the first, because most of them list the oldest item first. The lessons of
// a camp are reversed here, so that they are played in the order on screen.
definePlaylist(ITEM_TYPE.CAMP_LESSON, (request) => {
  const { campId } = requireUnlockedLesson(request, request.fields.id)
  const progress = getCampProgress(request.db, request.user?.userId)
  const lessons = getPublishedLessons(requireOpenCamp(campId))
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
    acceptInvitation(call, camp)
    const progress = getCampProgress(db, user?.userId)
    const lessons = getPublishedLessons(camp)
    const finishedLessons = lessons.filter(({ id }) => progress.finishedLessonIds.has(id))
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
          courseBeanList: stageLessons.map((lesson) => toLessonRow(call, lesson, progress)),
        }
      }),
    }
  },

  zarvicCourseDetail: (call) => {
    const { origin, fields } = call
    const lesson = requireViewableLesson(call, fields.courseId)
    const { cover, path, video, expert } = lesson
    // Two of the fields have other names here than for other lessons.
    const { userAttention, unconcernedImage, ...otherUserFields } = getUserFields(call)
    return {
      ...otherUserFields,
      attention: userAttention,
      unconcernImage: unconcernedImage,
      shelves: lesson.isPublished,
      trainingId: lesson.campId,
      stageId: lesson.stage.id,
      courseTitle: lesson.title,
      content: toHtml(lesson.text, origin),
      detailImgUrl: cover,
      playAddress: path ? origin + path : '',
      duration: lesson.seconds,
      playAddressVideo: video ? origin + video.path : undefined,
      durationVideo: video?.seconds,
      videoImg: video ? cover : undefined,
      lecturerName: expert.name,
      lecturerHeadImgUrl: expert.avatar,
      createTime: lesson.publishedAt,
      showRecommend: true,
      shareDescribe: requireOpenCamp(lesson.campId).subtitle,
      shareImgUrl: cover,
    }
  },

  // The app reports when a user has started and finished a lesson. Guests can listen to the first lesson: the server
  // doesn't store their progress, but accepts the reports. If it rejected them, the app would open the login page.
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

/**
 * Friends open an invitation as a link to the list of lessons. By loading the list, they help the inviter to unlock the
 * stage. The list also loads without an invitation, and for guests, who can't help.
 */
function acceptInvitation({ db, user, fields }: Call, camp: Camp) {
  const inviterId = Number(fields.shareId)
  const stage = findStage(camp, fields.stageId)
  if (user && stage) addHelper(db, inviterId, user.userId, stage)
}

function toLessonRow({ db, origin }: Call, lesson: CampLesson, progress: CampProgress) {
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

/** Withdrawn lessons don't have to be unlocked: the app only tells the user that they were withdrawn. */
function requireViewableLesson(call: Call, lessonId: string): CampLesson {
  const lesson = findCampLesson(lessonId)
  const isWithdrawn = lesson && !lesson.isPublished
  return isWithdrawn ? lesson : requireUnlockedLesson(call, lessonId)
}
