import { throwRejection } from '../../core/endpoints'
import { EXPERT_ID, type ExpertId } from './experts'
import { emotionCourses } from './seeds/columns/emotions'
import { eyesightCourses } from './seeds/columns/eyesight'
import { growthCourses } from './seeds/columns/growth'
import { illnessCourses } from './seeds/columns/illness'
import { learningCourses } from './seeds/columns/learning'
import { mealCourses } from './seeds/columns/meals'
import { sleepCourses } from './seeds/columns/sleep'
import type { SeedLesson } from './seeds/seedLesson'

/**
 * Courses that belong together. Users can buy the whole column, which includes all courses that are added later, or
 * single courses. Prices are in cents.
 */
export interface Column {
  id: number
  name: string
  subtitle: string
  /**
   * Whose column it is: `PLATFORM_WRITER_ID`, or an expert's `getExpertWriterId`. The server numbers writers and
   * experts separately. In links to courses, this id is called `teacher`.
   */
  writerId: number
  /** The expert who speaks in the recordings of the courses. */
  expertId: ExpertId
  cover: string
  price: number
  /** A lower price for members, and for users who have already bought a column. */
  discount?: { price: number; name: string }
  /** How many users had studied the column before the mock server started. */
  initialStudyCount: number
  /** The users who own the column from the start, by their index in `SEED_USERS`. */
  buyerIndexes: number[]
  seedCourses: SeedLesson[]
  introduction: string
}

/** The `writerId` of the platform's own columns. */
export const PLATFORM_WRITER_ID = 1

/** The platform's name as the publisher of lessons. */
export const PLATFORM_NAME = 'Velmora课堂'
const getExpertWriterId = (expertId: ExpertId) => 100 + expertId

/** The position of a column decides on which days its courses were published: see `lessons.ts`. */
export const columns: Column[] = [
  {
    id: 11,
    name: '安心入睡',
    subtitle: '从傍晚到清晨，陪孩子睡个好觉',
    writerId: PLATFORM_WRITER_ID,
    expertId: EXPERT_ID.PARENTING_COACH,
    cover: '/static/cover/sleep-1.png',
    price: 6900,
    initialStudyCount: 48_216,
    buyerIndexes: [0, 11],
    seedCourses: sleepCourses,
    introduction: `
## 适合这样的家庭
- 九点上床，十一点还在聊天
- 半夜总要起来两三次
- 一放假，作息就全乱了
## 你会学到
怎样安排睡前的一小时，夜里醒了怎么办，怕黑、不肯午睡又怎么办。每一节只讲一件事，听完当晚就能试。
## 怎么学
一天一节，十分钟左右。先挑最头疼的那一节听，不用从头开始。学完在作业里写一写家里的变化，老师会来看。`,
  },
  {
    id: 12,
    name: '一家人的餐桌',
    subtitle: '不复杂，吃得下，营养够',
    writerId: PLATFORM_WRITER_ID,
    expertId: EXPERT_ID.NUTRITIONIST,
    cover: '/static/cover/food-2.png',
    price: 7900,
    initialStudyCount: 36_540,
    buyerIndexes: [4],
    seedCourses: mealCourses,
    introduction: `
## 这门课不教摆盘
也不要求你五点起床。我们只想让一家人坐下来，好好吃完一顿饭。
## 你会学到
- 十分钟的早餐，不用动脑筋的搭配
- 不爱吃菜、老想吃零食，怎么一点点改
- 老人喂饭、出去聚餐，怎样不生气
## 苏禾老师说
“孩子今天不吃西兰花，天不会塌。我们慢慢来。”`,
  },
  {
    id: 13,
    name: '读懂孩子的情绪',
    subtitle: '发脾气、不说话、爱说不要，都有原因',
    writerId: PLATFORM_WRITER_ID,
    expertId: EXPERT_ID.PARENTING_COACH,
    cover: '/static/cover/emotion-1.png',
    price: 7900,
    initialStudyCount: 61_873,
    buyerIndexes: [2, 8],
    seedCourses: emotionCourses,
    introduction: `
## 如果你也有过这样的晚上
孩子睡着了，你看着他的脸，后悔刚才那么大声。这门课，就是从那些晚上写起的。
## 你会学到
- 孩子大哭时，先做什么，后说什么
- 怎样听出“不要”和“还行”后面的话
- 两个孩子吵架，大人站在哪里
## 学完会怎样
孩子还是会哭，你也还是会累。不过你会多几句能说出口的话，家里和好的时间，会变短一点。`,
  },
  {
    id: 14,
    name: '长高长壮的小习惯',
    subtitle: '每天十分钟，动出好体态',
    writerId: PLATFORM_WRITER_ID,
    expertId: EXPERT_ID.FITNESS_COACH,
    cover: '/static/cover/growth-1.png',
    price: 5900,
    initialStudyCount: 22_305,
    buyerIndexes: [9],
    seedCourses: growthCourses,
    introduction: `
## 不用器材，也不用场地
客厅里挪开茶几，就是操场。
## 你会学到
- 亲子一起做的十分钟小运动
- 书包、桌椅怎么调，后背才轻松
- 孩子的身高怎么量、怎么记，什么时候该去问医生
## 陆老师的约定
不比谁高，不比谁快。只和昨天的自己比一比，今天有没有动一动。`,
  },
  {
    id: 21,
    name: '生病了，先别慌',
    subtitle: '儿科医生写给爸妈的家庭常识',
    writerId: getExpertWriterId(EXPERT_ID.PEDIATRICIAN),
    expertId: EXPERT_ID.PEDIATRICIAN,
    cover: '/static/cover/cold-2.png',
    price: 12_900,
    discount: { price: 9900, name: '老学员优惠' },
    initialStudyCount: 18_462,
    buyerIndexes: [0, 6],
    seedCourses: illnessCourses,
    introduction: `
## 半夜两点，最想问的那些问题
咳嗽要不要紧？拉肚子吃什么？这药能不能吃？顾医生把门诊里每天回答几十遍的话，讲给你听。
## 每一节都有三部分
1. 可以在家做什么
2. 哪些事别忙着做
3. 出现什么情况，马上去医院
## 请你知道
课程讲的是常识，不能代替医生当面看诊。拿不准的时候，带孩子去医院，永远不算小题大做。`,
  },
  {
    id: 22,
    name: '好视力，从小养',
    subtitle: '户外、距离、光线，一件一件做',
    writerId: getExpertWriterId(EXPERT_ID.OPTOMETRIST),
    expertId: EXPERT_ID.OPTOMETRIST,
    cover: '/static/cover/eyes-2.png',
    price: 8800,
    initialStudyCount: 9_735,
    buyerIndexes: [3],
    seedCourses: eyesightCourses,
    introduction: `
## 从三岁到十二岁，都用得上
还没近视的，帮他多留一点余地；已经近视的，陪他把度数稳住。
## 你会学到
- 第一份视力档案怎么建
- 忙碌的家庭，怎样攒够每天两小时户外
- 书桌和台灯怎么摆
- 配了眼镜以后，要做哪几件事
温老师会在作业里看大家拍的书桌照片，挑几张来讲一讲。`,
  },
  {
    id: 23,
    name: '让孩子自己学起来',
    subtitle: '少催一句，多一点办法',
    writerId: getExpertWriterId(EXPERT_ID.SCHOOL_TEACHER),
    expertId: EXPERT_ID.SCHOOL_TEACHER,
    cover: '/static/cover/study-4.png',
    price: 10_850,
    discount: { price: 8680, name: '老学员优惠' },
    initialStudyCount: 27_918,
    buyerIndexes: [12],
    seedCourses: learningCourses,
    introduction: `
## 作业写到十点的，不止你们一家
程老师教了十八年小学，见过拖拉的、马虎的、一背书就肚子疼的。这些孩子后来都找到了自己的办法。
## 你会学到
- 怎样把一大堆作业切成小台阶
- 记不住、考砸了，第二天做什么
- 家里的阅读角和手机约定
## 不会有的
没有“七天提分”，也没有打卡排名。每节课只给你一两个今晚能试的小动作。`,
  },
]

/** The lifetime membership. It includes the platform's own columns, but not those of experts. The price is in cents. */
export const membership = { name: 'Velmora会员', cover: '/static/cover/family-1.png', price: 36_500 }

/** The platform's own columns. The membership includes them. */
export const platformColumns = columns.filter(({ writerId }) => writerId === PLATFORM_WRITER_ID)

/** The columns of experts, whom the API calls teachers. */
export const teacherColumns = columns.filter(({ writerId }) => writerId !== PLATFORM_WRITER_ID)

export const findColumn = (id: number | string | undefined) => columns.find((column) => column.id === Number(id))
export const requireColumn = (id: string) => findColumn(id) ?? throwRejection('专栏不存在')
