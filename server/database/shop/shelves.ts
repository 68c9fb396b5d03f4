/*
 * Holds the goods of the mock shop as one constant array, with no logic of its own. Each entry
 * describes a product once, and its `skus` list the variants that carry their own price and stock,
 * while delivery cost, delivery limits and flags apply to the product as a whole. Prices and
 * freight are in yuan with decimals, unlike the team columns and class offers, which count in
 * cents. Code that converts them has to round, because 19.9 * 100 gives 1989.9999999999998 in
 * floating point.
 */
import { LODGING_GOODS } from '../../../src/apis/records/shop'

/** The seed data of the shop's goods. */

interface GoodsSeed {
  /**
   * Has to be unique across the array, including the one id that is imported as `LODGING_GOODS`
   * instead of being written as a number here.
   */
  id: number
  name: string
  /** The emoji on its pictures. */
  art: string
  about: string
  /** Each specification with its price in yuan and its stock. */
  skus: Array<[text: string, price: number, stock: number]>
  /** In yuan. Missing if the delivery is free. */
  freight?: number
  /** Not delivered to remote provinces. */
  nearOnly?: true
  /**
   * Set on goods with nothing to ship: the fees for the training camp, shown as an order on
   * arrival, and the e-book, which an assistant sends. Neither has a `freight`. The type allows
   * `true` or nothing, so leave the flag out instead of writing `false`.
   */
  virtual?: true
  /**
   * Independent of stock: goods 125 is withdrawn although its only specification still has 12
   * pieces. The entry stays in the array, so code that lists goods has to check this flag itself.
   */
  withdrawn?: true
}

/**
 * Importers share these objects, so a change to a stock number here would be seen by all of them
 * until the process restarts. A stock of 0 is a deliberate case: goods 101 has one specification
 * of three sold out, and goods 109 has no other specification left to choose.
 */
export const goodsSeeds: GoodsSeed[] = [
  {
    id: 101,
    name: '晚安小熊 可水洗安抚玩偶',
    art: 'teddy-bear',
    freight: 8,
    about: '短绒不掉毛，整只可以进洗衣机。分床睡的头几晚，让它陪着。',
    skus: [
      ['小号 25cm', 39, 60],
      ['中号 35cm', 59.9, 3],
      ['大号 50cm', 89, 0],
    ],
  },
  {
    id: 102,
    name: '儿童软毛牙刷 四支装',
    art: 'toothbrush',
    about: '刷头小，手柄粗，小手握得稳。三个月换一支，正好用一年。',
    skus: [['3–6 岁', 12.5, 200]],
  },
  {
    id: 103,
    name: '彩虹分格餐盘 蔬果主食一眼分清',
    art: 'bento-box',
    freight: 8.5,
    about: '一半蔬果，一份主食，一份蛋白。照着格子盛，不用再称。',
    skus: [['四格 带盖', 50, 80]],
  },
  {
    id: 104,
    name: '睡前五分钟 晚安绘本套装',
    art: 'books',
    about: '每本五分钟，句子短，画面安静，读完刚好关灯。',
    skus: [
      ['第一辑 6 册', 45, 120],
      ['第二辑 6 册', 45, 90],
      ['两辑合购 12 册', 82, 40],
    ],
  },
  {
    id: LODGING_GOODS,
    name: '线下训练营 食宿费',
    art: 'hotel',
    virtual: true,
    about: '会务费必选，住宿和用餐按需要加选。报到时出示订单即可。',
    skus: [
      ['会务费', 100, 300],
      ['双人间 两晚', 360, 40],
      ['营养餐 六顿', 180.5, 120],
      ['单人间 两晚', 680, 0],
    ],
  },
  {
    id: 106,
    name: '长颈鹿身高墙贴 量到一米八',
    art: 'giraffe',
    about: '每月同一天、同一个时间量一次，曲线比数字更有用。',
    skus: [['可移除 不留胶', 9.9, 300]],
  },
  {
    id: 107,
    name: '当季红苹果 果园直发',
    art: 'red-apple',
    freight: 12,
    nearOnly: true,
    about: '下单后采摘，两天内发出。路太远怕坏，部分地区暂不配送。',
    skus: [
      ['5 斤装', 36, 50],
      ['10 斤装', 66, 25],
    ],
  },
  {
    id: 108,
    name: '亲子羽毛球拍 一大一小',
    art: 'badminton',
    freight: 10,
    about: '小拍短十厘米，更容易接到球。眼睛跟着球走，也是休息。',
    skus: [['两拍三球', 68, 8]],
  },
  {
    id: 109,
    name: '静音小闹钟 自己起床第一步',
    art: 'alarm-clock',
    about: '走时没有声音，铃声由轻到响。让闹钟来叫，你只管说早安。',
    skus: [['番茄红', 28, 0]],
  },
  {
    id: 110,
    name: '家庭食谱电子书 四季一百道',
    art: 'open-book',
    virtual: true,
    about: '一百道二十分钟能做好的家常菜，兑换后由助教发给你。',
    skus: [['电子版', 6, 9999]],
  },
  {
    id: 111,
    name: '护脊书包 轻到六百克',
    art: 'backpack',
    about: '宽肩带加胸扣，重量落在背上而不是肩上。',
    skus: [
      ['一至三年级', 168, 30],
      ['四至六年级', 188, 22],
    ],
  },
  {
    id: 112,
    name: '好习惯打卡日历',
    art: 'spiral-calendar',
    about: '一天一格，做到就贴一颗星。一次只养一个习惯。',
    skus: [['附 400 枚贴纸', 15, 150]],
  },
  {
    id: 113,
    name: '可水洗蜡笔 不脏手',
    art: 'crayon',
    freight: 6,
    about: '画到墙上也能擦掉。说不清的心情，可以先画出来。',
    skus: [
      ['12 色', 16.8, 100],
      ['24 色', 26.8, 70],
    ],
  },
  {
    id: 114,
    name: '菱形风筝 微风就能飞',
    art: 'kite',
    freight: 6,
    about: '每天户外两小时，从一只风筝开始。',
    skus: [['带百米线轮', 22, 45]],
  },
  {
    id: 115,
    name: '吸管水杯 带喝水刻度',
    art: 'cup-with-straw',
    about: '杯身标着时间，喝没喝够一看就知道。',
    skus: [
      ['350ml', 32, 66],
      ['500ml', 38, 54],
    ],
  },
  {
    id: 116,
    name: '情绪拼图 认识八种心情',
    art: 'puzzle-piece',
    freight: 6,
    about: '一边拼，一边聊：今天你是哪一块？',
    skus: [['48 片', 29.9, 38]],
  },
  {
    id: 117,
    name: '电子体温计 十秒出数',
    art: 'thermometer',
    about: '软头不硌人，会记住上一次的读数。',
    skus: [['软头款', 25, 90]],
  },
  {
    id: 118,
    name: '儿童保湿霜 无香型',
    art: 'lotion-bottle',
    freight: 6,
    about: '洗完澡三分钟内涂上，秋冬不再抓痒。',
    skus: [['200ml', 49, 75]],
  },
  {
    id: 119,
    name: '阳台小菜园 种植套装',
    art: 'potted-plant',
    freight: 8,
    nearOnly: true,
    about: '自己种出来的菜，孩子更愿意尝一口。',
    skus: [
      ['小番茄', 19.9, 40],
      ['生菜', 15.9, 40],
    ],
  },
  {
    id: 120,
    name: '儿童足球 四号',
    art: 'soccer-ball',
    freight: 8,
    about: '比标准球轻一些，踢起来不疼。',
    skus: [['附打气筒', 42, 33]],
  },
  {
    id: 121,
    name: '儿童耳机 音量有上限',
    art: 'headphone',
    about: '最响只到 85 分贝，听故事不伤耳朵。',
    skus: [['有线款', 99, 18]],
  },
  {
    id: 122,
    name: '纯棉运动袜 五双',
    art: 'socks',
    about: '脚尖没有硬缝，跑一天也不磨。',
    skus: [
      ['16–18cm', 19, 110],
      ['19–22cm', 21, 95],
    ],
  },
  {
    id: 123,
    name: '亲子手账 每天三句话',
    art: 'notebook-with-decorative-cover',
    about: '你写一句，孩子写一句，再一起写一句。',
    skus: [['一年装', 24, 64]],
  },
  {
    id: 124,
    name: '入门天文望远镜',
    art: 'telescope',
    freight: 15,
    about: '看得清月亮上的环形山，五分钟就能装好。',
    skus: [['带三脚架', 258, 6]],
  },
  {
    id: 125,
    name: '夏日遮阳帽',
    art: 'billed-cap',
    withdrawn: true,
    about: '帽檐够宽，头围可调。',
    skus: [['均码', 26, 12]],
  },
]
