import { pageList } from '../support/pageList.ts'

export default pageList([
  { address: '/pages/home/curriculum/Curriculum?columnId=11', shows: '怕黑的孩子需要什么' },
  { address: '/pages/home/teachersList/TeachersList?columnId=21&teacherId=102', shows: /更新到5讲.*家里的小药箱/s },
  { address: '/pages/home/famousTeacherColumn/famousTeacherColumn', shows: '顾以宁' },
  { address: '/pages/home/trainerIntroduction/TrainerIntroduction?columnId=21', shows: '关于顾以宁' },
  { address: '/pages/home/dayClassList/dayClassList', shows: /共\d+条/ },
  { address: '/pages/home/imageAndTextList/imageAndTextList', shows: /共\d+条/ },
  { address: '/pages/home/videoList/videoList', shows: '三步睡个好觉' },
  { address: '/pages/home/videoList/newVideoList?cateId=104', shows: '三步睡个好觉' },
  { address: '/pages/home/publicLecture/PublicLecture', shows: '给孩子一双好眼睛' },
  { address: '/pages/home/weeklyNews/WeeklyNews?title=本周上新', shows: /共\d+条/ },
  { address: '/pages/home/menu/Menu', shows: '成长营' },
  { address: '/pages/home/search/Search', shows: '睡眠作息', records: { indexHistory: ['早餐', '发烧', '睡前故事'] } },
  { address: '/pages/home/healthPackage/HealthPackage', shows: '平衡的饮食：从一顿早餐开始' },
  { address: '/pages/home/childrenPage/ChildrenPage', shows: '第一所学校', user: 3 },
  { address: '/pages/presentation/Presentation?courseId=2043', shows: '立即赠送' },
  { address: '/pages/home/receive/Receive?courseId=2043&promoteId=1001', shows: '立即抢读', user: 3 },
  { address: '/pages/profile/columnPurchase/ColumnPurchase?type=4&columnId=32', shows: '立即购买' },
])
