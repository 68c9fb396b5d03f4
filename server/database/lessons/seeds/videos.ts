import { EXPERT_ID } from '../experts'
import type { SeedLesson } from './seedLesson'

/** The video lessons, which are free for all users. The oldest is the first, so new ones go to the end. */
export const seedVideos: SeedLesson[] = [
  {
    id: 6099,
    title: '跳绳入门',
    topic: 'sport',
    expertId: EXPERT_ID.FITNESS_COACH,
    // Was withdrawn: no list contains it, but old links still open it.
    isPublished: false,
    text: '这段视频已经下架。',
  },
  {
    id: 6001,
    title: '三步睡个好觉',
    topic: 'sleep',
    videoFile: 'goodnight',
    expertId: EXPERT_ID.PARENTING_COACH,
    text: `
关灯之前，和孩子一起看这十几秒：收起屏幕、调暗灯光、读一本书。看完就照着做一遍，让他来喊“第一步”。`,
  },
  {
    id: 6002,
    title: '餐盘里的彩虹，今天你家有几种颜色',
    topic: 'vegetable',
    videoFile: 'rainbow-plate',
    expertId: EXPERT_ID.NUTRITIONIST,
    text: `
红的番茄，黄的玉米，绿的青菜，紫的茄子。吃饭前数一数盘子里的颜色，差哪一种，明天买菜时请孩子去挑。`,
  },
  {
    id: 6003,
    title: '看书二十分钟，让眼睛歇一歇',
    topic: 'eyes',
    videoFile: 'rest-your-eyes',
    expertId: EXPERT_ID.OPTOMETRIST,
    text: `
写作业写到一半，把它打开跟着做：抬头，看远处，慢慢眨眼。做完再接着写，字也会端正一点。`,
  },
  {
    id: 6004,
    title: '起床先伸个懒腰',
    topic: 'habit',
    videoFile: 'stretch',
    expertId: EXPERT_ID.FITNESS_COACH,
    text: `
像小猫一样把自己拉长。早上叫孩子起床，少喊一句“快点”，多伸一个懒腰，全家的心情都会软一点。`,
  },
  {
    id: 6005,
    title: '爸爸的游戏时间：客厅里的体能课',
    topic: 'father',
    videoFile: 'stretch',
    expertId: EXPERT_ID.FITNESS_COACH,
    text: `
先跟着视频把身体拉开，再把沙发垫铺在地上。爬过去，滚回来，搬三个枕头。爸爸当裁判，也要当队员。
做完一起喝水，量一量谁的心跳得快。`,
  },
  {
    id: 6006,
    title: '晚安仪式，爷爷奶奶也能学会',
    topic: 'family',
    videoFile: 'goodnight',
    expertId: EXPERT_ID.PARENTING_COACH,
    text: `
爸妈加班的晚上，把这段视频发给老人。步骤和平时一样，孩子就睡得踏实，老人也不用一遍遍哄。`,
  },
]
