export const films = [
  {
    file: 'goodnight.webm', title: '三步睡个好觉', width: 960, height: 540, sky: ['#2d3a80', '#7b6cc4'], hills: ['#4a4c9a', '#3b3d86'], ink: '#fff',
    scenes: [['crescent-moon', '三步睡个好觉'], ['mobile-phone-off', '第一步，收起手机'], ['open-book', '第二步，读一本小书'], ['person-in-bed-light', '第三步，熄灯晚安']],
  },
  {
    file: 'rainbow-plate.webm', title: '餐盘里的彩虹', width: 960, height: 540, sky: ['#ffe9c7', '#fffaf0'], hills: ['#ffdba0', '#ffcd80'], ink: '#7a4a12',
    scenes: [['rainbow', '餐盘里的彩虹'], ['tomato', '红色的番茄'], ['carrot', '橙色的胡萝卜'], ['broccoli', '绿色的西兰花'], ['grapes', '紫色的葡萄']],
  },
  {
    file: 'rest-your-eyes.webm', title: '让眼睛歇一歇', width: 960, height: 540, sky: ['#a9dff5', '#effaff'], hills: ['#b5e0b0', '#8fce98'], ink: '#155a72',
    scenes: [['glasses', '让眼睛歇一歇'], ['alarm-clock', '看书二十分钟'], ['deciduous-tree', '抬头看看远处'], ['soccer-ball', '每天户外两小时']],
  },
  {
    file: 'stretch.webm', title: '一起伸个懒腰', width: 540, height: 960, sky: ['#bdebd9', '#f5fdf9'], hills: ['#a4dcc2', '#7ecaa8'], ink: '#14614a',
    scenes: [['sun-with-face', '一起伸个懒腰'], ['woman-in-lotus-position-light', '坐直，深呼吸'], ['woman-raising-hand-light', '手臂举高高'], ['smiling-face-with-smiling-eyes', '肩膀放轻松']],
  },
]
