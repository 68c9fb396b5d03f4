export interface Template {
  cateId: number
  name: string
  image: string
  /** In the editors' notation. */
  text: string
  /** What members write when they check in, for the seeds. */
  notes: string[]
  topic: string
}

const ROWS: Array<[name: string, picture: string, text: string, notes?: string[]]> = [
  [
    '早睡早起',
    'sleep-1',
    '固定的入睡和起床时间，比睡多久更重要。\n- 睡前一小时调暗灯光，收起屏幕\n- 周末起床也不晚于平时一小时',
  ],
  [
    '早晚刷牙',
    'teeth-1',
    '每次两分钟，每个牙面都照顾到。\n- 三岁以上用豌豆大小的含氟牙膏\n- 七岁前，请大人再帮着刷一遍',
    ['沙漏走完才放下牙刷。', '今天自己挤的牙膏，不多不少。', ''],
  ],
  [
    '每天跳绳',
    'sport-3',
    '跳绳不挑场地，对骨骼和心肺都有好处。\n- 先热身三分钟，300个分三组完成\n- 前脚掌落地，饭后一小时再跳',
    ['三组跳完，一身汗，很痛快。', '今天连续跳了50个没断！', '下雨了，在楼道里完成的。', '', '和爸爸比赛，赢了两个。'],
  ],
  ['每天八杯水', 'water-3', '少量多次，别等渴了才喝。\n- 起床后先喝一杯温水\n- 白开水最好，甜饮料不算'],
  ['睡前阅读', 'reading-3', '每天二十分钟，安静地一起读。\n- 书让孩子自己挑\n- 读完不考问，聊聊最喜欢哪一页'],
  ['餐餐有蔬菜', 'vegetable-3', '每天300克蔬菜，深色的占一半。\n- 一种菜可以试上十次\n- 请孩子一起洗菜、摆盘'],
  ['户外两小时', 'nature-1', '自然光是保护视力最简单的办法。\n- 上下学路上的时间也算\n- 阴天同样有效'],
  ['夸夸孩子', 'talk-3', '每天说出一件孩子做得好的小事。\n- 夸具体的做法，不夸聪明\n- 看着孩子的眼睛说'],
  ['放下手机', 'phone-3', '每天留一小时，全家都不看屏幕。\n- 给手机找一个固定的“家”\n- 大人先做到'],
  ['一杯牛奶', 'milk-3', '每天300毫升奶，给骨骼存够钙。\n- 喝奶不舒服，可以换成酸奶\n- 含乳饮料不是奶'],
  ['记录心情', 'emotion-3', '用一句话写下今天的心情。\n- 心情没有对错\n- 和孩子轮流说一说'],
  ['端正坐姿', 'posture-3', '眼离书一尺，胸离桌一拳，手离笔尖一寸。\n- 双脚踩实地面\n- 每半小时起来走一走'],
]

export const templates: Template[] = ROWS.map(([name, picture, text, notes = ['']], i) => ({
  cateId: i + 1,
  name,
  image: `/static/square/${picture}.png`,
  topic: picture.split('-')[0],
  text,
  notes,
}))

export const templateOf = (id: number | string | undefined) => templates.find(({ cateId }) => cateId === Number(id))

/** The templates that follow from each self-check form. */
export const RECOMMENDED: Record<number, number[]> = { 1: [6, 4, 9], 2: [11, 1, 12], 3: [7, 10, 5] }

export const DROPS = { FIRST: 5, FURTHER: 1 }

export const RULES = `
## 怎样打卡
- 在计划的打卡日和时间段内，点“打卡”即可
- 需要图片的计划，每次上传1至9张
- 打卡可以同时分享到学习圈
## 水滴怎么算
- 每个计划当天第一次打卡，得 **${DROPS.FIRST}** 滴水
- 可多次打卡的计划，之后每次再得 **${DROPS.FURTHER}** 滴
- 榜单按水滴多少排序
![water-3]
## 退出与删除
退出或删除计划后，该计划的打卡记录和水滴不再保留。`
