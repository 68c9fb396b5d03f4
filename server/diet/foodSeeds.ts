/** The ids of the traffic light's colors. The app knows them by the same ids. */
const GREEN = 1
const YELLOW = 2
const RED = 3

export interface FoodSeed {
  name: string
  /** The name of a picture in `/static/goods`. */
  picture: string
  /** The traffic light that rates the food. */
  light: typeof GREEN | typeof YELLOW | typeof RED
  /**
   * The values for 100 grams or milliliters, in the order of `NUTRIENTS` in `foods.ts`. `tests/diet/diary.spec.ts`
   * calculates with those of rice and eggs.
   */
  nutrition: [
    energyInKilocalories: number,
    proteinInGrams: number,
    fatInGrams: number,
    carbohydrateInGrams: number,
    fiberInGrams: number,
    calciumInMilligrams: number,
    ironInMilligrams: number,
    vitaminCInMilligrams: number,
    vitaminAInMicrograms: number,
  ]
  /** The Chinese name of the unit, if the food isn't measured in grams. */
  unit?: string
}

/**
 * The foods of the catalogue, by category. Their ids depend on the order: 501 is the first food of the fifth category.
 * Some tests refer to them, so add new foods at the end of a category, and new categories at the end.
 */
export const FOOD_SEEDS: Record<string, FoodSeed[]> = {
  // Staple foods
  主食: [
    { name: '米饭', picture: 'cooked-rice', light: GREEN, nutrition: [116, 2.6, 0.3, 25.9, 0.3, 7, 1.3, 0, 0] },
    { name: '全麦面包', picture: 'bread', light: GREEN, nutrition: [254, 12.3, 3.6, 43.1, 6, 163, 2.6, 0, 0] },
    { name: '煮面条', picture: 'steaming-bowl', light: YELLOW, nutrition: [110, 2.7, 0.2, 24.3, 0.1, 4, 0.5, 0, 0] },
    { name: '鲜玉米', picture: 'ear-of-corn', light: GREEN, nutrition: [112, 4, 1.2, 22.8, 2.9, 2, 1.1, 16, 0] },
    {
      name: '红薯',
      picture: 'roasted-sweet-potato',
      light: GREEN,
      nutrition: [86, 1.6, 0.1, 20.1, 3, 30, 0.6, 2.4, 709],
    },
    { name: '小米粥', picture: 'bowl-with-spoon', light: GREEN, nutrition: [46, 1.4, 0.7, 8.4, 0.2, 10, 1, 0, 0] },
    { name: '猪肉饺子', picture: 'dumpling', light: YELLOW, nutrition: [218, 8.5, 10.2, 23.4, 1.1, 26, 1.4, 2, 12] },
  ],
  // Meat, eggs and fish
  肉蛋水产: [
    { name: '鸡蛋', picture: 'egg', light: GREEN, nutrition: [139, 13.1, 8.6, 2.4, 0, 56, 1.6, 0, 255] },
    { name: '鸡腿', picture: 'poultry-leg', light: GREEN, nutrition: [146, 20.2, 7.2, 0, 0, 6, 1.8, 0, 22] },
    { name: '瘦牛肉', picture: 'cut-of-meat', light: GREEN, nutrition: [113, 21.3, 2.5, 1.3, 0, 5, 2.3, 0, 4] },
    { name: '鲈鱼', picture: 'fish', light: GREEN, nutrition: [105, 18.6, 3.4, 0, 0, 138, 2, 0, 19] },
    { name: '基围虾', picture: 'shrimp', light: GREEN, nutrition: [101, 18.2, 1.4, 3.9, 0, 83, 2, 0, 0] },
    { name: '培根', picture: 'bacon', light: RED, nutrition: [181, 22.3, 9, 2.6, 0, 2, 2.4, 0, 0] },
  ],
  // Milk, beans and nuts
  奶豆坚果: [
    {
      name: '纯牛奶',
      picture: 'glass-of-milk',
      light: GREEN,
      nutrition: [65, 3.3, 3.6, 4.9, 0, 107, 0.3, 0, 54],
      unit: '毫升',
    },
    { name: '奶酪', picture: 'cheese-wedge', light: YELLOW, nutrition: [328, 25.7, 23.5, 3.5, 0, 799, 2.4, 0, 152] },
    { name: '红豆', picture: 'beans', light: GREEN, nutrition: [324, 20.2, 0.6, 63.4, 7.7, 74, 7.4, 0, 7] },
    { name: '花生仁', picture: 'peanuts', light: YELLOW, nutrition: [574, 24.8, 44.3, 21.7, 5.5, 39, 2.1, 2, 3] },
    { name: '板栗', picture: 'chestnut', light: YELLOW, nutrition: [214, 4.8, 1.5, 46, 1.2, 15, 1.7, 36, 20] },
  ],
  // Vegetables
  蔬菜: [
    { name: '西兰花', picture: 'broccoli', light: GREEN, nutrition: [27, 3.5, 0.6, 3.7, 2.6, 50, 0.9, 56, 13] },
    { name: '胡萝卜', picture: 'carrot', light: GREEN, nutrition: [32, 1, 0.2, 8.1, 3.2, 27, 0.3, 9, 342] },
    { name: '番茄', picture: 'tomato', light: GREEN, nutrition: [15, 0.9, 0.2, 3.3, 1.2, 4, 0.2, 14, 31] },
    { name: '黄瓜', picture: 'cucumber', light: GREEN, nutrition: [16, 0.8, 0.2, 2.9, 0.5, 24, 0.5, 9, 8] },
    { name: '小白菜', picture: 'leafy-green', light: GREEN, nutrition: [14, 1.4, 0.3, 2.4, 1.1, 117, 1.3, 64, 154] },
    { name: '土豆', picture: 'potato', light: GREEN, nutrition: [81, 2.6, 0.2, 17.8, 1.1, 7, 0.4, 14, 1] },
    { name: '茄子', picture: 'eggplant', light: GREEN, nutrition: [23, 1.1, 0.2, 4.9, 1.3, 24, 0.5, 5, 4] },
  ],
  // Fruit
  水果: [
    { name: '苹果', picture: 'red-apple', light: GREEN, nutrition: [52, 0.4, 0.2, 13.7, 1.7, 4, 0.3, 3, 4] },
    { name: '香蕉', picture: 'banana', light: GREEN, nutrition: [93, 1.4, 0.2, 22, 1.2, 7, 0.4, 8, 5] },
    { name: '橘子', picture: 'tangerine', light: GREEN, nutrition: [44, 0.8, 0.1, 10.2, 0.5, 24, 0.2, 35, 41] },
    { name: '草莓', picture: 'strawberry', light: GREEN, nutrition: [32, 1, 0.2, 7.1, 1.1, 18, 1.8, 47, 3] },
    { name: '西瓜', picture: 'watermelon', light: YELLOW, nutrition: [31, 0.5, 0.3, 6.8, 0.2, 7, 0.4, 5.7, 14] },
    { name: '猕猴桃', picture: 'kiwi-fruit', light: GREEN, nutrition: [61, 0.8, 0.6, 14.5, 2.6, 27, 1.2, 62, 11] },
    { name: '葡萄', picture: 'grapes', light: YELLOW, nutrition: [45, 0.4, 0.3, 10.3, 1, 9, 0.4, 4, 3] },
  ],
  // Snacks and drinks
  零食饮料: [
    { name: '炸薯条', picture: 'french-fries', light: RED, nutrition: [312, 3.4, 15, 41, 3.8, 18, 0.8, 4.7, 0] },
    { name: '曲奇饼干', picture: 'cookie', light: RED, nutrition: [546, 6.5, 31.6, 59.1, 0.2, 45, 1.9, 0, 0] },
    { name: '奶油蛋糕', picture: 'shortcake', light: RED, nutrition: [379, 7.2, 13.9, 56.5, 0.6, 38, 2.3, 0, 175] },
    { name: '甜汽水', picture: 'cup-with-straw', light: RED, nutrition: [43, 0, 0, 10.8, 0, 3, 0, 0, 0], unit: '毫升' },
    { name: '冰淇淋', picture: 'ice-cream', light: RED, nutrition: [127, 2.4, 5.3, 17.3, 0, 126, 0.5, 0, 48] },
  ],
}
