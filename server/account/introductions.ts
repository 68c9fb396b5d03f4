/** Introductions to the platform's offers, which the sales staff share. */

export interface Introduction {
  id: number
  name: string
  logo: string
  /** In the editors' notation, which `toHtml` describes. */
  text: string
}

interface Offer {
  name: string
  /** The subject of the pictures, such as `family`. */
  topic: string
  description: string
  audience: string
}

/** The position of an offer determines its id and its pictures. So add new offers at the end, and don't remove any. */
const OFFERS: Offer[] = [
  {
    name: '终身会员',
    topic: 'family',
    description: '一次加入，平台自有专栏全部免费学。',
    audience: '想系统学习的家庭',
  },
  {
    name: 'Zarvic驾照实战班',
    topic: 'talk',
    description: '十五天，每天一节课、一次练习，教练全程陪伴。',
    audience: '想改善亲子沟通的父母',
  },
  {
    name: '儿童睡眠实战班',
    topic: 'sleep',
    description: '三周时间，和孩子一起把作息调回来。',
    audience: '孩子入睡难、起床难的家庭',
  },
  {
    name: '线下落地训',
    topic: 'school',
    description: '两天面对面，把课上的方法练到会。',
    audience: '学过线上课程的学员',
  },
  {
    name: '孩子健康成长营',
    topic: 'growth',
    description: '吃好、睡好、动起来，陪孩子养成三个好习惯。',
    audience: '三到十二岁孩子的父母',
  },
  {
    name: '家长教练认证',
    topic: 'study',
    description: '从学员到教练的完整路径，含题库和正式考试。',
    audience: '愿意帮助更多家庭的学员',
  },
  {
    name: '团队服务专栏',
    topic: 'reading',
    description: '为一个团队定制的课程和答疑。',
    audience: '企业和社区的学习小组',
  },
  {
    name: '健康自检',
    topic: 'checkup',
    description: '五分钟了解自己的生活习惯，得到调理方向。',
    audience: '每一位家庭成员',
  },
  {
    name: '家庭饮食计划',
    topic: 'food',
    description: '记下一日三餐，看看营养是否均衡。',
    audience: '掌勺的爸爸妈妈和祖辈',
  },
  {
    name: '每天一分钟',
    topic: 'milk',
    description: '一顿早饭的工夫，听懂一个健康常识。',
    audience: '没有整块时间的家长',
  },
  {
    name: '公益讲座',
    topic: 'school',
    description: '每月一场，专家免费讲透一个问题。',
    audience: '刚认识我们的新朋友',
  },
  { name: '名师专栏', topic: 'mother', description: '儿科医生和心理老师的系列课程。', audience: '有具体困扰的家庭' },
  {
    name: '护眼计划',
    topic: 'eyes',
    description: '从灯光、坐姿到户外时间，守住孩子的视力。',
    audience: '学龄儿童的家庭',
  },
  { name: '亲子运动营', topic: 'sport', description: '每天二十分钟，全家一起动起来。', audience: '久坐少动的家庭' },
  {
    name: '情绪管理课',
    topic: 'emotion',
    description: '先接住情绪，再解决问题。',
    audience: '常为孩子发脾气头疼的父母',
  },
  { name: '爸爸课堂', topic: 'father', description: '给忙碌爸爸的十个陪伴办法。', audience: '想多参与育儿的爸爸' },
  {
    name: '新手父母课',
    topic: 'baby',
    description: '宝宝第一年的喂养、睡眠和护理。',
    audience: '准父母和一岁内宝宝的父母',
  },
  {
    name: '口腔健康课',
    topic: 'teeth',
    description: '从第一颗乳牙到换牙，一步步照顾好。',
    audience: '学龄前孩子的父母',
  },
  { name: '暑期成长营', topic: 'summer', description: '一个有规律、有收获的假期。', audience: '小学生家庭' },
  { name: '亲子共读会', topic: 'reading', description: '每周一本书，读完一起聊。', audience: '想培养阅读习惯的家庭' },
  { name: '志愿者驿站', topic: 'nature', description: '把学到的带给身边需要的人。', audience: '热心的老学员' },
  { name: '健康豆兑换坊', topic: 'fruit', description: '学习攒下的健康豆，换家里用得上的好物。', audience: '所有学员' },
]

export const INTRODUCTIONS = OFFERS.map((offer, index) => createIntroduction(offer, index + 1))

function createIntroduction({ name, topic, description, audience }: Offer, id: number): Introduction {
  // The number at the end selects a variant of the drawing, so that offers with the same topic look different.
  const pictureName = `${topic}-${id}`
  const text = `
![${pictureName}]
## ${name}是什么
${description}
## 适合谁
${audience}。
## 怎样参加
1. 向分享这篇介绍的老师说说家里的情况。
2. 在 Velmora 里找到**${name}**，按页面提示参加。
想先听听我们的课？[从这个专栏开始](/pages/home/curriculum/Curriculum?columnId=11)。`
  return { id, name, logo: `/static/square/${pictureName}.png`, text }
}
