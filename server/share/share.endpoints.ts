import { conduct } from '../database/circle/conduct'
import { users } from '../core/users'
import { defineEndpoints, rejectRequest } from '../core/endpoints'
import { findByKey } from '../core/lists'
import { redirectToApp } from '../core/webPage'
import { shares } from '../database/share/shares'

/** The words that go out with the pages of each kind. */
const WORDS: Record<string, [title: string, content: string, logo: string]> = {
  1: ['和我一起学习家庭健康', '每天十分钟，听懂孩子的身体和情绪。加入我们，做更从容的父母。', 'family-1'],
  4: ['这个专栏值得全家一起听', '从睡眠、饮食到情绪，老师把复杂的道理讲得明明白白。', 'study-2'],
  5: ['每天一分钟，养成一个好习惯', '一分钟的小知识，吃早饭的时候就能听完。', 'habit-3'],
  6: ['几分钟看懂一个健康问题', '短视频讲透日常小困扰，看完就能用起来。', 'eyes-4'],
  7: ['今天的健康好文', '挑给忙碌爸妈的图文，三分钟读完。', 'reading-5'],
  8: ['邀请你一起做健康自检', '和好友比一比生活习惯，发现自己还能更好的地方。', 'talk-6'],
  9: ['这是我的健康自检结果', '花五分钟回答几个问题，看看身体想告诉你什么。', 'sport-7'],
  10: ['听听他们的家庭故事', '真实的改变，来自平凡的每一天。为你喜欢的故事投上一票吧。', 'family-8'],
  11: ['直播间见，老师在线答疑', '带上你的问题，我们在直播间等你。', 'talk-9'],
  12: ['公益讲座，免费开讲', '一个晚上，弄懂孩子成长里的一个关键问题。', 'school-10'],
  14: ['送你一份家庭健康课', '四大基石，从今天的一顿饭、一次散步开始。', 'food-11'],
  15: ['健康豆可以换好物啦', '学习攒下的健康豆，换一件家里用得上的东西。', 'fruit-12'],
  16: ['我喜欢的老师开课了', '讲得温和、实在，推荐你也来听听。', 'mother-13'],
  17: ['和我比一比健康习惯', '我们的自检对比出来了，你也来试试？', 'sport-14'],
  18: ['孩子健康成长营', '吃好、睡好、动起来，陪孩子一起长大。', 'growth-15'],
  23: ['线下实训，等你一起来', '两天时间，跟着老师把方法练到会。', 'school-16'],
  24: ['新的一天，从小任务开始', '完成学习任务，和大家一起坚持。', 'nature-17'],
  25: ['我的年度学习报告', '这一年，我们又一起成长了许多。', 'study-18'],
  26: ['元宵猜灯谜', '答对健康小灯谜，还有小礼物等着你。', 'music-19'],
  27: ['学习圈里的真实分享', '看看大家是怎么把学到的用在生活里的。', 'talk-20'],
  28: ['今天吃得怎么样？', '记下一日三餐，看看营养够不够、搭配好不好。', 'food-22'],
  29: ['一周健康要闻', '这周值得知道的几件事，都替你整理好了。', 'reading-21'],
}

export default defineEndpoints({
  '/pages/*': { raw: redirectToApp },

  getShareSetting: ({ fields, user }) => {
    const [shareTitle, shareContent, logo] = findByKey(WORDS, fields.type) ?? WORDS[1]
    return {
      shareTitle,
      shareContent,
      shareLogo: `/static/square/${logo}.png`,
      userId: user?.userId ?? 0,
      callerId: user?.userId ?? 0,
    }
  },

  addMemberShare: ({ db, fields, user }) => {
    const { made } = shares(db)
    const { resourceId = '', resourceType = '' } = fields
    if (user) made.set(user.userId, [...(made.get(user.userId) ?? []), `${resourceType} ${resourceId}`.trim()])
  },

  shareTimesCount: ({ db, fields }) => {
    const { learnId } = fields
    const { learning } = shares(db)
    if (!learnId) rejectRequest('学习内容不存在')
    learning.set(learnId, (learning.get(learnId) ?? 0) + 1)
  },

  savePointLog: ({ db, fields, requireUser }) => {
    const id = requireUser().userId
    const { points } = shares(db)
    if (Number(fields.userId) !== id) rejectRequest('用户信息不一致')
    points.set(id, (points.get(id) ?? 0) + 1)
  },

  addHomeworkBlacklist: ({ db, fields, requireUser }) => {
    const id = Number(fields.blackUserId)
    const mine = requireUser().userId
    if (!users(db).all.some(({ userId }) => userId === id)) rejectRequest('用户不存在')
    if (id === mine) rejectRequest('不能拉黑自己')
    conduct(db).blacklist.set(id, fields.reason ?? '')
  },

  writeHomeworkBlacklistCheck: ({ db, requireUser }) => conduct(db).blacklist.has(requireUser().userId),
})
