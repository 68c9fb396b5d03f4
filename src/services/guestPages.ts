/** The pages that iOS users may open without an account. */
const GUEST_PAGES = new Set([
  'pages/home/curriculum/Curriculum',
  'pages/home/videoList/videoList',
  'pages/home/videoList/newVideoList',
  'pages/home/swiperVideoList/SwiperVideoList',
  'pages/home/videodDetail/videodDetail',
  'pages/home/courseDetail/CourseDetail',
  'pages/home/audioDetail/audioDetail',
  'pages/home/imageAndTextList/imageAndTextList',
  'pages/home/imageAndTextDetails/ImageAndTextDetails',
  'pages/home/teachersList/TeachersList',
  'pages/home/publicLecture/PublicLecture',
  'pages/home/publicLectureDetail/PublicLectureDetail',
  'pages/home/dayClassList/dayClassList',
  'pages/home/famousTeacherColumn/famousTeacherColumn',
  'pages/home/weeklyNews/WeeklyNews',
  'pages/home/childrenPage/ChildrenPage',
  'pages/home/childrenDayDetail/ChildrenDayDetail',
  'pages/home/lectureTrain/LectureTrain',
  'pages/home/zarvicTraining/ZarvicTraining',
  'pages/home/zarvicTrainingList/ZarvicTrainingList',
  'pages/home/zarvicTrainingDetail/ZarvicTrainingDetail',
  'pages/home/collectDetail/CollectDetail',
  'pages/home/MonthlyFocusDetail/MonthlyFocusDetail',
])

/** Whether a link leads to a web page or a live room: these need a login on every phone. */
export const requiresLogin = (link: string) => /webView|appletLive|wxLive|live\/Live/.test(link)

/** Whether a link leads to a page that iOS users may open without an account. Web addresses never do. */
export function isOpenToGuests(link = ''): boolean {
  const path = link.trim().replace(/^\//, '').split('?')[0]
  return GUEST_PAGES.has(path) && !requiresLogin(link)
}
