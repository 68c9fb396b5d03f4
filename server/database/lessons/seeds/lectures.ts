import { EXPERT_ID } from '../experts'
import type { SeedLesson } from './seedLesson'

/** The public lectures (公益讲座), which are free for all users. The oldest is the first, so new ones go to the end. */
export const seedLectures: SeedLesson[] = [
  {
    id: 5099,
    title: '暑假安全第一课',
    organizer: '云杉小学家长课堂',
    topic: 'summer',
    expertId: EXPERT_ID.PEDIATRICIAN,
    // Was withdrawn: no list contains it, but old links still open it.
    isPublished: false,
    text: '这场讲座的回放已经结束。',
  },
  {
    id: 5001,
    title: '给孩子一双好眼睛',
    organizer: 'Velmora家庭公益讲堂',
    topic: 'eyes',
    placeholderAudio: 'eyes',
    expertId: EXPERT_ID.OPTOMETRIST,
    text: `
近视来了就很难变回去，可是我们能让它来得晚一点、长得慢一点。这一讲只说三件事：户外、距离和光线，听完今晚就能用。
## 你会听到
- 为什么阴天出去玩也有用
- 写字时，灯该放在哪一边
- 半年查一次视力，报告上的数字怎么看
## 适合谁听
三到十二岁孩子的爸爸妈妈，也欢迎爷爷奶奶。讲完有提问时间，把想问的先写下来。`,
  },
  {
    id: 5002,
    title: '爸爸参与，孩子更勇敢',
    organizer: '晨光社区家长学校',
    topic: 'father',
    placeholderAudio: 'exercise',
    expertId: EXPERT_ID.FITNESS_COACH,
    text: `
爸爸带孩子，常常更疯、更闹，衣服也更脏。别着急拦，孩子在打闹里学会了用多大的力气、什么时候该停。
## 你会听到
- 每天二十分钟，怎样只属于你和孩子
- 三个不会把家拆掉的打闹游戏
- 妈妈在旁边忍不住想指挥，怎么办
## 给加班的爸爸
不用做满分爸爸。睡前打一个视频电话，讲同一个笑话，孩子也会等。`,
  },
  {
    id: 5003,
    title: '照顾好自己，才照顾得好家',
    organizer: 'Velmora家庭公益讲堂',
    topic: 'mother',
    placeholderAudio: 'sleep',
    expertId: EXPERT_ID.PARENTING_COACH,
    text: `
“我没事，我不累。”这句话，你上一次是什么时候说的？
累了就说累，家里人才知道怎么帮忙。这一讲，请把孩子交给另一位家长，自己戴上耳机听。
## 你会听到
- 一张全家都有份的家务表
- 每周两小时，怎样心安理得地出门
- 情绪快满出来时，三分钟能做什么
## 一个小作业
今晚请家里人替你做一件事，不管做得怎么样，都不重做。`,
  },
  {
    id: 5004,
    title: '放下手机，孩子就会靠近',
    organizer: '云杉小学家长课堂',
    topic: 'phone',
    placeholderAudio: 'feelings',
    expertId: EXPERT_ID.PARENTING_COACH,
    text: `
孩子叫了三声妈妈，你说“嗯，等一下”，眼睛没有离开屏幕。这样的一刻，家家都有。
这一讲不批评谁，只想一起找回每天的几个十分钟。
## 你会听到
- 玄关的小篮子，为什么比“少看手机”管用
- 哪三个时刻，最值得放下手机
- 工作消息真的很多，怎样跟孩子说
## 听完试一周
吃饭时，全家的手机去篮子里待着。第一天会有点不习惯，第三天，话就多起来了。`,
  },
  {
    id: 5005,
    title: '孩子的牙，早护早省心',
    organizer: '晨光社区家长学校',
    topic: 'teeth',
    placeholderAudio: 'hands',
    expertId: EXPERT_ID.PEDIATRICIAN,
    text: `
“乳牙反正要换，坏了也没关系。”这句话，让很多孩子吃了苦头。
乳牙帮恒牙占着位置，也管着每天吃饭香不香。从第一颗牙开始，就值得好好刷。
## 你会听到
- 牙膏挤多少，刷到几岁可以放手
- 涂氟和窝沟封闭，分别在什么时候做
- 第一次看牙，怎样不哭着出来
## 带上孩子
讲座后面有一段三分钟的刷牙游戏，请他带着牙刷来。`,
  },
  {
    id: 5006,
    title: '流感季，一家人怎么过',
    organizer: 'Velmora家庭公益讲堂',
    topic: 'vaccine',
    placeholderAudio: 'hands',
    expertId: EXPERT_ID.PEDIATRICIAN,
    text: `
班里一下子请了八个人的假，家长群里消息响个不停。慌的时候，最需要一张清楚的单子。
## 你会听到
- 流感和普通感冒，怎么分
- 疫苗什么时候打，谁最该打
- 家里有人病了，其他人怎么少被传染
- 哪些情况要马上去医院
## 提前准备
体温计、退烧药、口罩，够用就好，不用囤满一柜子。讲座不能代替看病，孩子精神不好时，请先去医院。`,
  },
]
