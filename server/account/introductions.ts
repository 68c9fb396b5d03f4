/** Introductions to the platform's offers, which the sales staff share. */

export interface Introduction {
  id: number
  name: string
  logo: string
  /** `toHtml` converts it. */
  text: string
}

/** The topic selects the pictures. */
const OFFERS: Array<[name: string, topic: string, description: string, audience: string]> = [
  ['终身会员', 'family', '一次加入，平台自有专栏全部免费学。', '想系统学习的家庭'],
  ['Zarvic驾照实战班', 'talk', '十五天，每天一节课、一次练习，教练全程陪伴。', '想改善亲子沟通的父母'],
  ['儿童睡眠实战班', 'sleep', '三周时间，和孩子一起把作息调回来。', '孩子入睡难、起床难的家庭'],
  ['线下落地训', 'school', '两天面对面，把课上的方法练到会。', '学过线上课程的学员'],
  ['孩子健康成长营', 'growth', '吃好、睡好、动起来，陪孩子养成三个好习惯。', '三到十二岁孩子的父母'],
  ['家长教练认证', 'study', '从学员到教练的完整路径，含题库和正式考试。', '愿意帮助更多家庭的学员'],
  ['团队服务专栏', 'reading', '为一个团队定制的课程和答疑。', '企业和社区的学习小组'],
  ['健康自检', 'checkup', '五分钟了解自己的生活习惯，得到调理方向。', '每一位家庭成员'],
  ['家庭饮食计划', 'food', '记下一日三餐，看看营养是否均衡。', '掌勺的爸爸妈妈和祖辈'],
  ['每天一分钟', 'milk', '一顿早饭的工夫，听懂一个健康常识。', '没有整块时间的家长'],
  ['公益讲座', 'school', '每月一场，专家免费讲透一个问题。', '刚认识我们的新朋友'],
  ['名师专栏', 'mother', '儿科医生和心理老师的系列课程。', '有具体困扰的家庭'],
  ['护眼计划', 'eyes', '从灯光、坐姿到户外时间，守住孩子的视力。', '学龄儿童的家庭'],
  ['亲子运动营', 'sport', '每天二十分钟，全家一起动起来。', '久坐少动的家庭'],
  ['情绪管理课', 'emotion', '先接住情绪，再解决问题。', '常为孩子发脾气头疼的父母'],
  ['爸爸课堂', 'father', '给忙碌爸爸的十个陪伴办法。', '想多参与育儿的爸爸'],
  ['新手父母课', 'baby', '宝宝第一年的喂养、睡眠和护理。', '准父母和一岁内宝宝的父母'],
  ['口腔健康课', 'teeth', '从第一颗乳牙到换牙，一步步照顾好。', '学龄前孩子的父母'],
  ['暑期成长营', 'summer', '一个有规律、有收获的假期。', '小学生家庭'],
  ['亲子共读会', 'reading', '每周一本书，读完一起聊。', '想培养阅读习惯的家庭'],
  ['志愿者驿站', 'nature', '把学到的带给身边需要的人。', '热心的老学员'],
  ['健康豆兑换坊', 'fruit', '学习攒下的健康豆，换家里用得上的好物。', '所有学员'],
]

export const introductions = OFFERS.map(([name, topic, description, audience], index): Introduction => ({
  id: index + 1,
  name,
  logo: `/static/square/${topic}-${index + 1}.png`,
  text: `
![${topic}-${index % 10}]
## ${name}是什么
${description}
## 适合谁
${audience}。
## 怎样参加
1. 向分享这篇介绍的老师说说家里的情况。
2. 在 Velmora 里找到**${name}**，按页面提示参加。
想先听听我们的课？[从这个专栏开始](/pages/home/curriculum/Curriculum?columnId=11)。`,
}))
