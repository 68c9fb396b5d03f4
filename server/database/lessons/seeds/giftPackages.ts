/*
 * Supplies the two packages of free courses as data: each list of courses is written out first,
 * then joined to its `giftId` and name in `seedGiftPackages`. The exported ids let other modules
 * recognize a package without repeating its number. The courses have no `price`, which is what
 * makes them free. Each one names its expert, because the default expert comes from a course's
 * column and a package has no field for one.
 */
import { EXPERT_ID } from '../experts'
import type { SeedLesson } from './seedLesson'

/** A package of free courses. Users claim the package once, and then study the courses in this order. */
export interface SeedGiftPackage {
  giftId: number
  name: string
  /**
   * The position in this array is the order of study, so inserting a course in the middle also
   * changes which course follows the one before it.
   */
  seedCourses: SeedLesson[]
}

/** The `giftId` of the family class, in which the homework for a course unlocks the next one. */
export const FAMILY_CLASS_ID = 1

/** The `giftId` of a package of stories for children. In spite of its name (成长营), it isn't a training camp. */
export const GROWTH_CAMP_ID = 2

/**
 * The first course names four foundations: diet, exercise, no smoking or drinking, and a calm
 * mind. Courses 2102 to 2105 take them up in that same order. Each text ends with a homework task,
 * which the unlocking depends on: the homework for 2101 opens 2102, and its text promises this to
 * the reader. A new course therefore needs a task of its own.
 */
const familyClassCourses: SeedLesson[] = [
  {
    id: 2101,
    title: '健康的四块基石，你家缺哪一块',
    topic: 'family',
    placeholderAudio: 'sleep',
    expertId: EXPERT_ID.PEDIATRICIAN,
    text: `
吃得均衡，动得适当，远离烟酒，心里舒坦。道理人人都懂，难的是放进每一天。
## 给全家打个分
- 昨天的三顿饭，有几顿见到了绿叶菜？
- 这一周，一起出过几次汗？
- 家里还有人当着孩子抽烟吗？
- 上一次全家笑成一团，是什么时候？
![family-1]
## 今天的作业
挑出分数最低的一块，写下这周想做的**一件小事**。写完，下一节课就打开了。`,
  },
  {
    id: 2102,
    title: '平衡的饮食：从一顿早餐开始',
    topic: 'food',
    placeholderAudio: 'breakfast',
    expertId: EXPERT_ID.NUTRITIONIST,
    text: `
不用算热量，也不用买秤。看一眼盘子：一半蔬果，四分之一主食，四分之一蛋、奶、肉或豆子。
![food-1]
## 先改早餐
1. 前一晚把鸡蛋和杂粮放进锅里。
2. 切几片黄瓜，或者洗一把小番茄。
3. 坐下来，一起吃十分钟。
## 今天的作业
写一写明天的早餐，和今天比多了什么。`,
  },
  {
    id: 2103,
    title: '适当的运动：微微出汗就刚好',
    topic: 'sport',
    placeholderAudio: 'exercise',
    expertId: EXPERT_ID.FITNESS_COACH,
    text: `
能说话，但唱不了歌，就是合适的强度。大人每天半小时，孩子每天一小时，拆成几段也算数。
![sport-1]
## 不用换衣服的运动
- 提前一站下车，走回家。
- 晚饭后，全家绕小区两圈。
## 今天的作业
和家人一起动十分钟，写下谁最先喊累，谁笑得最响。`,
  },
  {
    id: 2104,
    title: '戒烟戒酒：给孩子一个清爽的家',
    topic: 'father',
    placeholderAudio: 'hands',
    expertId: EXPERT_ID.PEDIATRICIAN,
    text: `
到阳台上抽，烟还是会跟着衣服和头发回来。想戒的人，需要的是帮手，不是监工。
## 可以这样帮
- 一起定一个日子，把烟灰缸收起来。
- 想抽的那五分钟，陪他下楼走走。
- 反复了也没关系，去戒烟门诊问问医生。
## 今天的作业
给想戒烟或少喝酒的家人写一句鼓励的话。`,
  },
  {
    id: 2105,
    title: '心理健康：好好说话，是一家人的良药',
    topic: 'emotion',
    placeholderAudio: 'feelings',
    expertId: EXPERT_ID.PARENTING_COACH,
    text: `
“你怎么又……”后面，往往藏着一句“我有点担心”。把后面那句说出来，家里的空气就不一样了。
![emotion-1]
## 睡前三句话
1. 今天最开心的是什么？
2. 有没有不舒服的事？
3. 想谢谢谁？
## 今天的作业
今晚问一问，把最意外的回答记下来。`,
  },
]

/**
 * These stories end with something to do together with the parents instead of homework, so their
 * texts promise no unlocking. They share a main character, but each tells a complete story.
 */
const growthCampCourses: SeedLesson[] = [
  {
    id: 2201,
    title: '小芽和手心里的捣蛋鬼',
    topic: 'skin',
    placeholderAudio: 'hands',
    expertId: EXPERT_ID.PEDIATRICIAN,
    text: `
小芽从沙坑回来，伸手就要拿饼干。咦，手心里有谁在笑？原来是一群看不见的捣蛋鬼！
它们不怕清水，只怕泡泡。小芽搓呀搓，唱完两遍生日歌，捣蛋鬼全坐着泡泡船漂走了。
![skin-1]
## 和爸爸妈妈一起做
比一比，谁搓出的泡泡多。`,
  },
  {
    id: 2202,
    title: '肚子里的小火车要出发',
    topic: 'food',
    placeholderAudio: 'breakfast',
    expertId: EXPERT_ID.NUTRITIONIST,
    text: `
每天早上，小芽肚子里的小火车都在等着装货：一节装馒头，一节装鸡蛋，一节装青菜，一节装水果。
有一天小芽没吃早饭，小火车开到半路，就“咕噜咕噜”地停下了。
![food-2]
## 和爸爸妈妈一起做
明天早上数一数，你的小火车装满了几节？`,
  },
  {
    id: 2203,
    title: '眼睛想去看看云',
    topic: 'eyes',
    placeholderAudio: 'eyes',
    expertId: EXPERT_ID.OPTOMETRIST,
    text: `
小芽看了好久动画片，两只眼睛悄悄商量：“好累呀，我们想去看看云。”
小芽跑到楼下。一朵云像兔子，一朵云像大船，眼睛一下子又亮了。
![eyes-2]
## 和爸爸妈妈一起做
找到最远的一朵云，给它起个名字。`,
  },
  {
    id: 2204,
    title: '生气的小气球',
    topic: 'emotion',
    placeholderAudio: 'feelings',
    expertId: EXPERT_ID.PARENTING_COACH,
    text: `
积木倒了，小芽的肚子里鼓起一个红气球，越鼓越大。
妈妈说：“我们给它放放气。”吸一口气，慢慢吹，呼——吹了三次，气球变得只有豆子那么大。
## 和爸爸妈妈一起做
画一画你的小气球，它是什么颜色的？`,
  },
  {
    id: 2205,
    title: '月亮来接小芽啦',
    topic: 'sleep',
    placeholderAudio: 'sleep',
    expertId: EXPERT_ID.PARENTING_COACH,
    text: `
月亮每天九点开一班船，专门接睡着的小朋友去长高。
小芽洗好澡，读完书，跟玩具说了晚安，刚好赶上。第二天一量，好像真的高了一点点。
![sleep-2]
## 和爸爸妈妈一起做
今晚，你想跟哪三样东西说晚安？`,
  },
]

/**
 * A package takes its identity from `giftId`, not from its position here or its displayed name, so
 * the name can change without affecting code that compares the ids.
 */
export const seedGiftPackages: SeedGiftPackage[] = [
  { giftId: FAMILY_CLASS_ID, name: 'Zarvic课堂', seedCourses: familyClassCourses },
  { giftId: GROWTH_CAMP_ID, name: '孩子健康成长营', seedCourses: growthCampCourses },
]
