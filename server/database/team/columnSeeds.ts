/**
 * The team columns (团队服务) that the mock server offers. A team column contains the courses and videos of a coach. Users
 * buy access to it for a number of days.
 */

import { EXPERT_ID, type ExpertId } from '../lessons/experts'
import type { SeedLesson } from '../lessons/seeds/seedLesson'

/** A course or a video of a team column. */
export interface SeedTeamLesson extends SeedLesson {
  /** How many days ago the lesson was published, or created if it isn't published. */
  ageInDays: number
  /** Whether all users can study the lesson. Other lessons are only for users who have access to the column. */
  isFree?: true
}

export interface SeedTeamCourse extends SeedTeamLesson {
  /** The heading under which the course is listed. Courses with the same heading form a group. */
  stage: string
}

export interface TeamColumn {
  id: number
  title: string
  subtitle: string
  /** Chooses the pictures: with `sleep`, the column has the pictures `/static/cover/sleep-1.png` and so on. */
  topic: string
  coachId: ExpertId
  /** In cents. */
  price: number
  /** For how many days users can study the column after they have bought it. */
  validityDays: number
  /**
   * Whether the column is on sale. If it was withdrawn, the app doesn't open it, not even for users who have bought it.
   */
  isPublished: boolean
  /** The name of a recording in `server/media`, without `.webm`. */
  introVideoFile: string
  /** Sorted, the oldest first. */
  courses: SeedTeamCourse[]
  /** Sorted, the oldest first. */
  videos: SeedTeamLesson[]
}

/**
 * No two lessons have the same id. Those of column 31 start with 71, those of column 32 with 72, and so on. The ids of
 * videos end in 51 or more.
 */
export const teamColumns: TeamColumn[] = [
  {
    id: 31,
    title: '苏禾的家庭厨房小队',
    subtitle: '跟着营养师，把一周的三餐安排明白',
    topic: 'food',
    coachId: EXPERT_ID.NUTRITIONIST,
    price: 19_900,
    validityDays: 180,
    isPublished: true,
    introVideoFile: 'rainbow-plate',
    courses: [
      {
        id: 7101,
        title: '入队第一天：先整理你的冰箱',
        topic: 'food',
        ageInDays: 30,
        isFree: true,
        stage: '第一阶段 · 把厨房理顺',
        placeholderAudio: 'hands',
        text: `
先洗手，再把冰箱里的东西全部拿出来。
## 三步理好
1. 过期的扔掉，快到期的放在最前面。
2. 熟食在上，生肉在下。
3. 留一格给孩子，放洗好的水果。`,
      },
      {
        id: 7102,
        title: '周日一小时，备好五天的早餐',
        topic: 'milk',
        ageInDays: 23,
        stage: '第一阶段 · 把厨房理顺',
        placeholderAudio: 'breakfast',
        videoFile: 'morning-table',
        text: `
早上来不及，多半是因为前一天没想好。周日留出一小时，后面五天都从容。
## 备这三样
- **主食**：馒头、馄饨，按一顿的量分袋冷冻。
- **蛋和奶**：一次买够五天的。
- **蔬果**：挑耐放的，吃之前再洗。
## 今天的作业
写下你家下周的五顿早餐。`,
      },
      {
        id: 7103,
        title: '一把青菜的三种做法',
        topic: 'vegetable',
        ageInDays: 16,
        stage: '第二阶段 · 让孩子爱上吃饭',
        placeholderAudio: 'breakfast',
        text: `
孩子不吃青菜，常常只是不喜欢这一种做法。
- 切碎，拌进蛋饼。
- 焯水，蘸一点芝麻酱。
- 煮进面条，让他自己撒进锅里。`,
      },
    ],
    videos: [
      {
        id: 7151,
        title: '跟苏禾摆一盘彩虹晚餐',
        topic: 'vegetable',
        ageInDays: 21,
        videoFile: 'rainbow-plate',
        text: '红、黄、绿、紫，一顿饭凑齐三种就很好。想好了晚餐，再听听[早餐怎么备](/pages/team/teamDetail/TeamDetail?courseId=7102)。',
      },
      {
        id: 7152,
        title: '十分钟早餐，从开火到上桌',
        topic: 'milk',
        ageInDays: 9,
        videoFile: 'morning-table',
        text: '先烧水，再热主食，等的时候切水果。顺序对了，十分钟就够。',
      },
      {
        id: 7153,
        title: '周末一起逛菜场',
        topic: 'fruit',
        ageInDays: 1,
        isPublished: false,
        text: '这段视频还在剪辑。',
      },
    ],
  },
  {
    id: 32,
    title: '陆沐川的亲子运动队',
    subtitle: '每天一刻钟，客厅就是运动场',
    topic: 'sport',
    coachId: EXPERT_ID.FITNESS_COACH,
    price: 12_900,
    validityDays: 90,
    isPublished: true,
    introVideoFile: 'go-outside',
    courses: [
      {
        id: 7201,
        title: '先测一测：全家的体能起点',
        topic: 'sport',
        ageInDays: 20,
        isFree: true,
        stage: '第一阶段 · 动起来',
        placeholderAudio: 'exercise',
        text: '单脚站、坐位体前屈、一分钟开合跳，全家各测一次，把数字贴在冰箱上。一个月后再测。',
      },
      {
        id: 7202,
        title: '跳绳，从一个到一百个',
        topic: 'growth',
        ageInDays: 13,
        stage: '第二阶段 · 练成习惯',
        placeholderAudio: 'exercise',
        videoFile: 'stretch',
        text: `
先不拿绳，跟着拍手的节奏跳。
## 每天一刻钟
1. 空手跳二十下。
2. 单手摇绳二十下。
3. 合在一起，跳过一个就算成功。`,
      },
    ],
    videos: [
      {
        id: 7251,
        title: '运动之后，一起拉伸',
        topic: 'sport',
        ageInDays: 6,
        videoFile: 'stretch',
        text: '每个动作停十秒，慢慢呼气，不要弹。',
      },
    ],
  },
  {
    id: 33,
    title: '暑假作息陪跑队',
    subtitle: '假期不熬夜，开学不慌张',
    topic: 'summer',
    coachId: EXPERT_ID.PARENTING_COACH,
    price: 9900,
    validityDays: 60,
    isPublished: false,
    introVideoFile: 'goodnight',
    courses: [
      {
        id: 7301,
        title: '和孩子一起画假期时间表',
        topic: 'summer',
        ageInDays: 150,
        stage: '第一阶段 · 定好作息',
        placeholderAudio: 'sleep',
        text: '先定起床和睡觉的时间，中间的格子交给孩子来填。',
      },
    ],
    videos: [],
  },
  {
    id: 34,
    title: '二十一天好眠小队',
    subtitle: '三个星期，把入睡提前半小时',
    topic: 'sleep',
    coachId: EXPERT_ID.PARENTING_COACH,
    price: 6900,
    validityDays: 30,
    isPublished: true,
    introVideoFile: 'goodnight',
    courses: [
      {
        id: 7401,
        title: '第一周：固定睡前的三件事',
        topic: 'sleep',
        ageInDays: 40,
        stage: '三周计划',
        placeholderAudio: 'sleep',
        text: '洗澡、读书、关灯。每天顺序一样，身体就会记住。',
      },
      {
        id: 7402,
        title: '第二周：每三天提前十分钟',
        topic: 'baby',
        ageInDays: 33,
        stage: '三周计划',
        placeholderAudio: 'sleep',
        text: '一次只提前一点，早上也跟着早起十分钟。',
      },
      {
        id: 7403,
        title: '第三周：周末也不走样',
        topic: 'family',
        ageInDays: 26,
        stage: '三周计划',
        isPublished: false,
        text: '这节课正在重录。',
      },
    ],
    videos: [],
  },
]
