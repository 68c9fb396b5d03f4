/**
 * Describes the films as plain data that `renderFilm` turns into videos. `index.mjs` renders all
 * entries at the same time and uses `file` both for the result and for a temporary folder, so each
 * name must be unique. It then creates the streams of the entries with `hasStream`, and lists all
 * films after the audio lessons in `index.json`, in the order of this array. No length is stored
 * here: it follows from the number of scenes, at 3.2 seconds each, so five scenes last 16 seconds.
 */
const WIDE = { width: 960, height: 540 }
/**
 * The sides of `WIDE`, swapped. `createHtml` derives the size of the emoji and the text from the
 * shorter side, so both formats get the same: 540 * 0.43 = 232.2 pixels for the emoji.
 */
const TALL = { width: 540, height: 960 }
/**
 * Has the proportions of `TALL` at 0.8 times its size: 540 * 0.8 = 432 and 960 * 0.8 = 768. The
 * emoji and the text shrink by the same factor.
 */
const SMALL_TALL = { width: 432, height: 768 }

/**
 * The animated films. Each scene shows a large emoji with a text below it. `skyColors` are the colors at the top and at
 * the bottom of the sky, and `hillColors` those of the back and the front hill. With `hasStream`, there is also a
 * stream (HLS).
 */
export const films = [
  {
    file: 'goodnight.webm',
    ...WIDE,
    skyColors: ['#2d3a80', '#7b6cc4'],
    hillColors: ['#4a4c9a', '#3b3d86'],
    textColor: '#fff',
    scenes: [
      { emoji: 'crescent-moon', text: '三步睡个好觉' },
      { emoji: 'mobile-phone-off', text: '第一步，收起手机' },
      { emoji: 'open-book', text: '第二步，读一本小书' },
      { emoji: 'person-in-bed-light', text: '第三步，熄灯晚安' },
    ],
  },
  {
    file: 'rainbow-plate.webm',
    hasStream: true,
    ...WIDE,
    skyColors: ['#ffe9c7', '#fffaf0'],
    hillColors: ['#ffdba0', '#ffcd80'],
    textColor: '#7a4a12',
    scenes: [
      { emoji: 'rainbow', text: '餐盘里的彩虹' },
      { emoji: 'tomato', text: '红色的番茄' },
      { emoji: 'carrot', text: '橙色的胡萝卜' },
      { emoji: 'broccoli', text: '绿色的西兰花' },
      { emoji: 'grapes', text: '紫色的葡萄' },
    ],
  },
  {
    file: 'rest-your-eyes.webm',
    ...WIDE,
    skyColors: ['#a9dff5', '#effaff'],
    hillColors: ['#b5e0b0', '#8fce98'],
    textColor: '#155a72',
    scenes: [
      { emoji: 'glasses', text: '让眼睛歇一歇' },
      { emoji: 'alarm-clock', text: '看书二十分钟' },
      { emoji: 'deciduous-tree', text: '抬头看看远处' },
      { emoji: 'soccer-ball', text: '每天户外两小时' },
    ],
  },
  {
    file: 'stretch.webm',
    ...TALL,
    skyColors: ['#bdebd9', '#f5fdf9'],
    hillColors: ['#a4dcc2', '#7ecaa8'],
    textColor: '#14614a',
    scenes: [
      { emoji: 'sun-with-face', text: '一起伸个懒腰' },
      { emoji: 'woman-in-lotus-position-light', text: '坐直，深呼吸' },
      { emoji: 'woman-raising-hand-light', text: '手臂举高高' },
      { emoji: 'smiling-face-with-smiling-eyes', text: '肩膀放轻松' },
    ],
  },
  {
    file: 'bedtime.webm',
    ...SMALL_TALL,
    skyColors: ['#232b66', '#6f62bd'],
    hillColors: ['#45478f', '#34367a'],
    textColor: '#fff',
    scenes: [
      { emoji: 'crescent-moon', text: '睡前的小仪式' },
      { emoji: 'bathtub', text: '洗个温水澡' },
      { emoji: 'teddy-bear', text: '抱着小熊说晚安' },
    ],
  },
  {
    file: 'morning-table.webm',
    hasStream: true,
    ...SMALL_TALL,
    skyColors: ['#ffd9a3', '#fff6e6'],
    hillColors: ['#ffcf8c', '#f5b565'],
    textColor: '#7a4a12',
    scenes: [
      { emoji: 'bread', text: '十分钟的早餐' },
      { emoji: 'cooking', text: '煎一个鸡蛋' },
      { emoji: 'glass-of-milk', text: '再来一杯牛奶' },
    ],
  },
  {
    file: 'hug-first.webm',
    ...SMALL_TALL,
    skyColors: ['#ffc4cd', '#fff1f3'],
    hillColors: ['#f9b4c0', '#ef94a6'],
    textColor: '#8a2c42',
    scenes: [
      { emoji: 'crying-face', text: '孩子哭了' },
      { emoji: 'people-hugging', text: '先抱抱，再说话' },
      { emoji: 'smiling-face-with-hearts', text: '他就听得进了' },
    ],
  },
  {
    file: 'go-outside.webm',
    ...SMALL_TALL,
    skyColors: ['#8fd3f2', '#ecf9ff'],
    hillColors: ['#b5e0b0', '#83c78d'],
    textColor: '#155a72',
    scenes: [
      { emoji: 'kite', text: '到外面去玩' },
      { emoji: 'deciduous-tree', text: '看看远处的树' },
      { emoji: 'soccer-ball', text: '跑出一身汗' },
    ],
  },
]
