/*
 * Supplies the seed content of the training camps as nested data: a camp holds stages, a stage
 * holds lessons, and a lesson may hold a quiz. Nothing here unlocks a lesson; the order of the
 * arrays, the quizzes and the friend counts only state the conditions. The progress in
 * `campProgress.ts` stores bare lesson ids for each user, without the camp, so a lesson id must
 * not occur in two camps. That module also repeats ids of the first camp, which have to change
 * together with the ones here.
 */
import { EXPERT_ID } from '../experts'
import type { SeedLesson } from './seedLesson'

/**
 * The right answer is given by its position, not by its text. In the second question of lesson
 * 7002, `C` picks the third answer, `每天都一样`, so reordering the answers means changing the letter
 * too.
 */
export interface SeedQuestion {
  question: string
  /**
   * Only the first three answers can be right, because `rightAnswer` ends at `C`. With two
   * answers, as in the first question of lesson 7005, only `A` and `B` point to one.
   */
  answers: string[]
  /** The letter of the right answer. The first answer is `A`. */
  rightAnswer: 'A' | 'B' | 'C'
}

/**
 * The quiz belongs to the lesson that it opens, not to the one that it asks about: the questions
 * in 7005 are about the breakfast in 7004.
 */
export interface SeedCampLesson extends SeedLesson {
  /**
   * The user has to pass this quiz to unlock the lesson. The questions are about the previous lesson, so change them if
   * another lesson comes before this one.
   */
  quiz?: SeedQuestion[]
}

/**
 * A stage has no id here, but `campProgress.ts` refers to the second stage of the first camp as
 * 12. Check that number when stages are added or moved.
 */
export interface SeedStage {
  name: string
  /** How many friends have to open the user's invitation to unlock the stage. */
  requiredFriendCount?: number
  lessons: SeedCampLesson[]
}

/** A training camp (训练营), whose lessons users unlock one after the other. */
export interface SeedCamp {
  id: number
  title: string
  /** The subject of the camp's cover, such as `habit`. */
  topic: string
  subtitle: string
  isOpen: boolean
  introduction: string
  /** Users have to study the stages, and the lessons in each stage, in this order. */
  stages: SeedStage[]
}

/**
 * The seed progress relies on this camp. The user `teamLeader` has finished 7001 to 7003 and has
 * one helper for the second stage, which requires 2 friends, so exactly one is still needed. A
 * different count would change that prepared situation. The introduction describes the quizzes and
 * invitations in prose, so it has to be kept in step with the stages.
 */
const habitCamp: SeedCamp = {
  id: 1,
  title: '家庭好习惯训练营',
  topic: 'habit',
  subtitle: '睡好、吃好、动起来，一次只改一件小事。',
  isOpen: true,
  introduction: `
道理都懂，难的是今晚就开始。这个训练营把好习惯拆成很小的几步，一节课只练一步。
## 怎么学
1. 听完或看完一节课，当天就在家试一次。
2. 有的课要先答对小测验，才能解锁。
3. 学完一个阶段，邀请朋友一起，打开下一个阶段。
![family-2]
## 适合谁
孩子三到十二岁，想少催几句的家庭。每学完一节，得**10个积分**。`,
  stages: [
    {
      name: '第一阶段 · 先把觉睡好',
      lessons: [
        {
          id: 7001,
          title: '三步做好睡前准备',
          topic: 'sleep',
          placeholderAudio: 'sleep',
          videoFile: 'goodnight',
          expertId: EXPERT_ID.PARENTING_COACH,
          text: `
孩子睡不着，往往不是不困，而是还没有慢下来。
## 今晚的三步
1. 睡前一小时，收起屏幕。
2. 把灯光调暗。
3. 一起读一本轻松的小书。
每天的顺序都一样，身体就会记住：现在该休息了。`,
        },
        {
          id: 7002,
          title: '上床前闹脾气，先接住他',
          topic: 'emotion',
          placeholderAudio: 'feelings',
          expertId: EXPERT_ID.PARENTING_COACH,
          text: `
累了一天的孩子，最容易在上床前崩溃。先别讲道理。
## 今天练一句话
蹲下来，说出他的感受：“你还想玩，不想停下来。”然后安静地陪一会儿。`,
          quiz: [
            {
              question: '睡前一小时，最先要做的是什么？',
              answers: ['收起电视和手机', '再做一页口算', '吃点夜宵'],
              rightAnswer: 'A',
            },
            {
              question: '睡前的几件事，顺序应该怎样？',
              answers: ['看当天的心情', '每天换个花样', '每天都一样'],
              rightAnswer: 'C',
            },
          ],
        },
        {
          id: 7003,
          title: '早上叫不醒？先伸个懒腰',
          topic: 'habit',
          placeholderAudio: 'exercise',
          videoFile: 'stretch',
          expertId: EXPERT_ID.FITNESS_COACH,
          text: `
拉开窗帘，让光先进来。不喊“快点”，和他一起伸个懒腰。
## 明早试一试
起床的时间固定下来，周末也不要晚过一个小时。`,
        },
      ],
    },
    {
      name: '第二阶段 · 好好吃饭',
      requiredFriendCount: 2,
      lessons: [
        {
          id: 7004,
          title: '十分钟的好早餐',
          topic: 'food',
          placeholderAudio: 'breakfast',
          expertId: EXPERT_ID.NUTRITIONIST,
          text: `
记住四样：主食，蛋或奶，蔬菜，一点水果。
## 今晚先备好
把鸡蛋煮上，黄瓜洗净。明早坐下来，陪他吃五分钟。`,
        },
        {
          id: 7005,
          title: '数一数餐盘里的颜色',
          topic: 'vegetable',
          placeholderAudio: 'breakfast',
          videoFile: 'rainbow-plate',
          expertId: EXPERT_ID.NUTRITIONIST,
          text: `
开饭前请孩子数颜色，差哪一种，明天由他去挑。不爱吃的菜，肯闻一闻也算进步。`,
          quiz: [
            { question: '一份好早餐里，不能少了什么？', answers: ['甜饮料', '鸡蛋或牛奶'], rightAnswer: 'B' },
            {
              question: '早上来不及，最好的办法是？',
              answers: ['前一晚备好材料', '路上边走边吃', '中午多吃一点'],
              rightAnswer: 'A',
            },
          ],
        },
        {
          id: 7006,
          title: '零食怎么选（旧版）',
          topic: 'fruit',
          expertId: EXPERT_ID.NUTRITIONIST,
          isPublished: false,
          text: '这一节正在重新录制。',
        },
      ],
    },
    {
      name: '第三阶段 · 全家动起来',
      requiredFriendCount: 5,
      lessons: [
        {
          id: 7007,
          title: '每天十分钟，学小动物走路',
          topic: 'sport',
          placeholderAudio: 'exercise',
          expertId: EXPERT_ID.FITNESS_COACH,
          text: `
小熊慢慢爬，青蛙向前跳。每天动一点，比周末一次累坏自己更好。结营这天，请孩子来当教练。`,
        },
      ],
    },
  ],
}

/**
 * The only stage requires no friends, so the quiz in 7012 is the one extra condition. Its right
 * answer, `B`, is `二十分钟`, which users learn in 7011.
 */
const eyesightCamp: SeedCamp = {
  id: 2,
  title: '明亮眼睛训练营',
  topic: 'eyes',
  subtitle: '两节课，给孩子的眼睛放个假。',
  isOpen: true,
  introduction: `
护眼不靠买东西，靠每天的两个小习惯：看一会儿就歇一歇，多到户外去。
## 怎么学
学完第一节，答对小测验，第二节就会打开。`,
  stages: [
    {
      name: '第一阶段 · 两个小习惯',
      lessons: [
        {
          id: 7011,
          title: '二十分钟，抬一次头',
          topic: 'eyes',
          placeholderAudio: 'eyes',
          videoFile: 'rest-your-eyes',
          expertId: EXPERT_ID.OPTOMETRIST,
          text: '在书桌上放一个小闹钟。铃响了，全家一起看窗外最远的那栋楼。',
        },
        {
          id: 7012,
          title: '把两小时还给户外',
          topic: 'nature',
          placeholderAudio: 'eyes',
          expertId: EXPERT_ID.OPTOMETRIST,
          text: '上学路上，课间，晚饭后，加起来就够了。阴天也一样有用。',
          quiz: [
            {
              question: '看书多久，该让眼睛歇一歇？',
              answers: ['两个小时', '二十分钟', '眼睛酸了再说'],
              rightAnswer: 'B',
            },
          ],
        },
      ],
    },
  ],
}

/**
 * This camp isn't open and has no stages, so code that looks for the first stage or lesson of a
 * camp has to cope with finding none.
 */
const schoolCamp: SeedCamp = {
  id: 3,
  title: '轻松入学训练营',
  topic: 'school',
  subtitle: '开学前，和孩子一起做好准备。',
  isOpen: false,
  introduction: '老师们正在备课，开营时会通知大家。',
  stages: [],
}

export const seedCamps = [habitCamp, eyesightCamp, schoolCamp]
