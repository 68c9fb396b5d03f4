/**
 * The products with which each new database starts. Tests rely on the ids, prices and stocks of some of them. These are
 * listed in `tests/shop/seedData.ts`.
 */

import { LODGING_GOODS_ID } from '../../../src/apis/records/shop'

/** The first banner on the shop's home page leads to this product. */
export const PICTURE_BOOKS_ID = 104

/**
 * A product as it is written down by hand, with amounts in yuan. `createProduct` turns it into a
 * `Product`: it builds the pictures from `emoji`, numbers the SKUs and converts amounts to whole
 * cents, so 59.9 becomes 5990. It rounds because a decimal fraction times 100 can miss the whole
 * number slightly. Fields that it doesn't name are spread into the product unchanged, so a field
 * added here gets there without further code, but TypeScript won't complain if `Product` doesn't
 * declare it.
 */
export interface ProductSeed {
  /**
   * Has to be unique, because `findProduct` returns the first match. The SKU ids are derived from
   * it as `id * 10 + index + 1`. An eleventh SKU of product 101 would get 1010 + 10 + 1 = 1021,
   * which is the first SKU of product 102, and `getSku` would then return the one that comes
   * earlier in the list.
   */
  id: number
  /**
   * Also becomes the title of an order whose first line is this product. With several lines,
   * `prepareGoodsOrder` appends their number, so seed order 7005 is called `好习惯打卡日历 等2件`.
   */
  name: string
  /** The emoji on the pictures, by its name in the icon set `fluent-emoji-flat`. */
  emoji: string
  description: string
  /** Whether the page of the product also shows HTML that an editor has pasted from another site. */
  hasPastedHtml?: true
  /**
   * The id of a SKU depends on its position here. Seed carts and seed orders refer to these ids, so add new SKUs to the
   * end.
   */
  skus: Array<{ name: string; priceYuan: number; stock: number }>
  /** What the delivery costs. Missing if it is free. In remote provinces, `delivery.ts` always adds a surcharge. */
  freightYuan?: number
  /**
   * Makes `canDeliver` return false for an address in a remote province. The product then doesn't
   * count towards the freight either: products 101 (8 yuan) and 107 (12 yuan) cost 1200 cents to
   * 浙江省, but 800 + 1000 = 1800 cents to 新疆, where 107 is left out.
   */
  excludesRemoteProvinces?: true
  /** Whether the product needs no delivery. */
  isVirtual?: true
  /**
   * The product stays in the table, and `findProduct` and `getSku` still return it. They don't
   * look at this flag, and the stock may be above 0, so callers that care have to check it
   * themselves.
   */
  isWithdrawn?: true
}

/**
 * `createProduct` makes new SKU objects from these entries, so orders that change the stock leave
 * the seeds as they are. Each product needs at least one SKU, because the lowest price of an empty
 * list would be `Infinity`. Seed order 7005 depends on the delivery costs as well as on the
 * prices: SKUs 1121 and 1061 cost 1500 + 990 = 2490 cents with free delivery, which equals its
 * `beanCents`. If the sums differ, the order no longer counts as paid with beans only and gets a
 * payment method.
 */
export const productSeeds: ProductSeed[] = [
  {
    id: 101,
    name: '晚安小熊 可水洗安抚玩偶',
    emoji: 'teddy-bear',
    hasPastedHtml: true,
    freightYuan: 8,
    description: '短绒不掉毛，整只可以进洗衣机。分床睡的头几晚，让它陪着。',
    skus: [
      { name: '小号 25cm', priceYuan: 39, stock: 60 },
      { name: '中号 35cm', priceYuan: 59.9, stock: 3 },
      { name: '大号 50cm', priceYuan: 89, stock: 0 },
    ],
  },
  {
    id: 102,
    name: '儿童软毛牙刷 四支装',
    emoji: 'toothbrush',
    description: '刷头小，手柄粗，小手握得稳。三个月换一支，正好用一年。',
    skus: [{ name: '3–6 岁', priceYuan: 12.5, stock: 200 }],
  },
  {
    id: 103,
    name: '彩虹分格餐盘 蔬果主食一眼分清',
    emoji: 'bento-box',
    freightYuan: 8.5,
    description: '一半蔬果，一份主食，一份蛋白。照着格子盛，不用再称。',
    skus: [{ name: '四格 带盖', priceYuan: 50, stock: 80 }],
  },
  {
    id: PICTURE_BOOKS_ID, // 104
    name: '睡前五分钟 晚安绘本套装',
    emoji: 'books',
    description: '每本五分钟，句子短，画面安静，读完刚好关灯。',
    skus: [
      { name: '第一辑 6 册', priceYuan: 45, stock: 120 },
      { name: '第二辑 6 册', priceYuan: 45, stock: 90 },
      { name: '两辑合购 12 册', priceYuan: 82, stock: 40 },
    ],
  },
  {
    id: LODGING_GOODS_ID, // 105
    name: '线下训练营 食宿费',
    emoji: 'hotel',
    isVirtual: true,
    description: '会务费必选，住宿和用餐按需要加选。报到时出示订单即可。',
    skus: [
      { name: '会务费', priceYuan: 100, stock: 300 },
      { name: '双人间 两晚', priceYuan: 360, stock: 40 },
      { name: '营养餐 六顿', priceYuan: 180.5, stock: 120 },
      { name: '单人间 两晚', priceYuan: 680, stock: 0 },
    ],
  },
  {
    id: 106,
    name: '长颈鹿身高墙贴 量到一米八',
    emoji: 'giraffe',
    description: '每月同一天、同一个时间量一次，曲线比数字更有用。',
    skus: [{ name: '可移除 不留胶', priceYuan: 9.9, stock: 300 }],
  },
  {
    id: 107,
    name: '当季红苹果 果园直发',
    emoji: 'red-apple',
    freightYuan: 12,
    excludesRemoteProvinces: true,
    description: '下单后采摘，两天内发出。路太远怕坏，部分地区暂不配送。',
    skus: [
      { name: '5 斤装', priceYuan: 36, stock: 50 },
      { name: '10 斤装', priceYuan: 66, stock: 25 },
    ],
  },
  {
    id: 108,
    name: '亲子羽毛球拍 一大一小',
    emoji: 'badminton',
    freightYuan: 10,
    description: '小拍短十厘米，更容易接到球。眼睛跟着球走，也是休息。',
    skus: [{ name: '两拍三球', priceYuan: 68, stock: 8 }],
  },
  {
    id: 109,
    name: '静音小闹钟 自己起床第一步',
    emoji: 'alarm-clock',
    description: '走时没有声音，铃声由轻到响。让闹钟来叫，你只管说早安。',
    skus: [{ name: '番茄红', priceYuan: 28, stock: 0 }],
  },
  {
    id: 110,
    name: '家庭食谱电子书 四季一百道',
    emoji: 'open-book',
    isVirtual: true,
    description: '一百道二十分钟能做好的家常菜，兑换后由助教发给你。',
    skus: [{ name: '电子版', priceYuan: 6, stock: 9999 }],
  },
  {
    id: 111,
    name: '护脊书包 轻到六百克',
    emoji: 'backpack',
    description: '宽肩带加胸扣，重量落在背上而不是肩上。',
    skus: [
      { name: '一至三年级', priceYuan: 168, stock: 30 },
      { name: '四至六年级', priceYuan: 188, stock: 22 },
    ],
  },
  {
    id: 112,
    name: '好习惯打卡日历',
    emoji: 'spiral-calendar',
    description: '一天一格，做到就贴一颗星。一次只养一个习惯。',
    skus: [{ name: '附 400 枚贴纸', priceYuan: 15, stock: 150 }],
  },
  {
    id: 113,
    name: '可水洗蜡笔 不脏手',
    emoji: 'crayon',
    freightYuan: 6,
    description: '画到墙上也能擦掉。说不清的心情，可以先画出来。',
    skus: [
      { name: '12 色', priceYuan: 16.8, stock: 100 },
      { name: '24 色', priceYuan: 26.8, stock: 70 },
    ],
  },
  {
    id: 114,
    name: '菱形风筝 微风就能飞',
    emoji: 'kite',
    freightYuan: 6,
    description: '每天户外两小时，从一只风筝开始。',
    skus: [{ name: '带百米线轮', priceYuan: 22, stock: 45 }],
  },
  {
    id: 115,
    name: '吸管水杯 带喝水刻度',
    emoji: 'cup-with-straw',
    description: '杯身标着时间，喝没喝够一看就知道。',
    skus: [
      { name: '350ml', priceYuan: 32, stock: 66 },
      { name: '500ml', priceYuan: 38, stock: 54 },
    ],
  },
  {
    id: 116,
    name: '情绪拼图 认识八种心情',
    emoji: 'puzzle-piece',
    freightYuan: 6,
    description: '一边拼，一边聊：今天你是哪一块？',
    skus: [{ name: '48 片', priceYuan: 29.9, stock: 38 }],
  },
  {
    id: 117,
    name: '电子体温计 十秒出数',
    emoji: 'thermometer',
    description: '软头不硌人，会记住上一次的读数。',
    skus: [{ name: '软头款', priceYuan: 25, stock: 90 }],
  },
  {
    id: 118,
    name: '儿童保湿霜 无香型',
    emoji: 'lotion-bottle',
    freightYuan: 6,
    description: '洗完澡三分钟内涂上，秋冬不再抓痒。',
    skus: [{ name: '200ml', priceYuan: 49, stock: 75 }],
  },
  {
    id: 119,
    name: '阳台小菜园 种植套装',
    emoji: 'potted-plant',
    freightYuan: 8,
    excludesRemoteProvinces: true,
    description: '自己种出来的菜，孩子更愿意尝一口。',
    skus: [
      { name: '小番茄', priceYuan: 19.9, stock: 40 },
      { name: '生菜', priceYuan: 15.9, stock: 40 },
    ],
  },
  {
    id: 120,
    name: '儿童足球 四号',
    emoji: 'soccer-ball',
    freightYuan: 8,
    description: '比标准球轻一些，踢起来不疼。',
    skus: [{ name: '附打气筒', priceYuan: 42, stock: 33 }],
  },
  {
    id: 121,
    name: '儿童耳机 音量有上限',
    emoji: 'headphone',
    description: '最响只到 85 分贝，听故事不伤耳朵。',
    skus: [{ name: '有线款', priceYuan: 99, stock: 18 }],
  },
  {
    id: 122,
    name: '纯棉运动袜 五双',
    emoji: 'socks',
    description: '脚尖没有硬缝，跑一天也不磨。',
    skus: [
      { name: '16–18cm', priceYuan: 19, stock: 110 },
      { name: '19–22cm', priceYuan: 21, stock: 95 },
    ],
  },
  {
    id: 123,
    name: '亲子手账 每天三句话',
    emoji: 'notebook-with-decorative-cover',
    description: '你写一句，孩子写一句，再一起写一句。',
    skus: [{ name: '一年装', priceYuan: 24, stock: 64 }],
  },
  {
    id: 124,
    name: '入门天文望远镜',
    emoji: 'telescope',
    freightYuan: 15,
    description: '看得清月亮上的环形山，五分钟就能装好。',
    skus: [{ name: '带三脚架', priceYuan: 258, stock: 6 }],
  },
  {
    id: 125,
    name: '夏日遮阳帽',
    emoji: 'billed-cap',
    isWithdrawn: true,
    description: '帽檐够宽，头围可调。',
    skus: [{ name: '均码', priceYuan: 26, stock: 12 }],
  },
]
