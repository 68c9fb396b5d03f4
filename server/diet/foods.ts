/** The catalogue of foods. */

/** All values are for this amount, in grams or millilitres. */
export const STANDARD_AMOUNT = 100

/** The values of the foods below have the same order. */
export const NUTRIENTS = [
  { key: 'cal', label: '热量', unit: '千卡' },
  { key: 'protein', label: '蛋白质', unit: '克' },
  { key: 'fat', label: '脂肪', unit: '克' },
  { key: 'carbohydrate', label: '碳水化合物', unit: '克' },
  { key: 'fibre', label: '膳食纤维', unit: '克' },
  { key: 'calcium', label: '钙', unit: '毫克' },
  { key: 'iron', label: '铁', unit: '毫克' },
  { key: 'vitaminC', label: '维生素C', unit: '毫克' },
  { key: 'vitaminA', label: '维生素A', unit: '微克' },
] as const
export type Nutrient = (typeof NUTRIENTS)[number]['key']

/** By `trafficLightId`: green, yellow and red. */
export const TRAFFIC_LIGHTS = {
  1: { edibleSuggestion: '推荐食用', explain: '绿灯食物营养密度高、加工少，适合每天出现在餐桌上。' },
  2: { edibleSuggestion: '适量食用', explain: '黄灯食物有营养，但热量、脂肪或糖分偏高，注意份量就好。' },
  3: { edibleSuggestion: '尽量少吃', explain: '红灯食物高油、高糖或高盐，偶尔解馋可以，不宜常吃。' },
}

type FoodRow = [
  name: string,
  picture: string,
  trafficLightId: keyof typeof TRAFFIC_LIGHTS,
  values: number[],
  unit?: string,
]
const FOODS_BY_CATEGORY: Record<string, FoodRow[]> = {
  主食: [
    ['米饭', 'cooked-rice', 1, [116, 2.6, 0.3, 25.9, 0.3, 7, 1.3, 0, 0]],
    ['全麦面包', 'bread', 1, [254, 12.3, 3.6, 43.1, 6, 163, 2.6, 0, 0]],
    ['煮面条', 'steaming-bowl', 2, [110, 2.7, 0.2, 24.3, 0.1, 4, 0.5, 0, 0]],
    ['鲜玉米', 'ear-of-corn', 1, [112, 4, 1.2, 22.8, 2.9, 2, 1.1, 16, 0]],
    ['红薯', 'roasted-sweet-potato', 1, [86, 1.6, 0.1, 20.1, 3, 30, 0.6, 2.4, 709]],
    ['小米粥', 'bowl-with-spoon', 1, [46, 1.4, 0.7, 8.4, 0.2, 10, 1, 0, 0]],
    ['猪肉饺子', 'dumpling', 2, [218, 8.5, 10.2, 23.4, 1.1, 26, 1.4, 2, 12]],
  ],
  肉蛋水产: [
    ['鸡蛋', 'egg', 1, [139, 13.1, 8.6, 2.4, 0, 56, 1.6, 0, 255]],
    ['鸡腿', 'poultry-leg', 1, [146, 20.2, 7.2, 0, 0, 6, 1.8, 0, 22]],
    ['瘦牛肉', 'cut-of-meat', 1, [113, 21.3, 2.5, 1.3, 0, 5, 2.3, 0, 4]],
    ['鲈鱼', 'fish', 1, [105, 18.6, 3.4, 0, 0, 138, 2, 0, 19]],
    ['基围虾', 'shrimp', 1, [101, 18.2, 1.4, 3.9, 0, 83, 2, 0, 0]],
    ['培根', 'bacon', 3, [181, 22.3, 9, 2.6, 0, 2, 2.4, 0, 0]],
  ],
  奶豆坚果: [
    ['纯牛奶', 'glass-of-milk', 1, [65, 3.3, 3.6, 4.9, 0, 107, 0.3, 0, 54], '毫升'],
    ['奶酪', 'cheese-wedge', 2, [328, 25.7, 23.5, 3.5, 0, 799, 2.4, 0, 152]],
    ['红豆', 'beans', 1, [324, 20.2, 0.6, 63.4, 7.7, 74, 7.4, 0, 7]],
    ['花生仁', 'peanuts', 2, [574, 24.8, 44.3, 21.7, 5.5, 39, 2.1, 2, 3]],
    ['板栗', 'chestnut', 2, [214, 4.8, 1.5, 46, 1.2, 15, 1.7, 36, 20]],
  ],
  蔬菜: [
    ['西兰花', 'broccoli', 1, [27, 3.5, 0.6, 3.7, 2.6, 50, 0.9, 56, 13]],
    ['胡萝卜', 'carrot', 1, [32, 1, 0.2, 8.1, 3.2, 27, 0.3, 9, 342]],
    ['番茄', 'tomato', 1, [15, 0.9, 0.2, 3.3, 1.2, 4, 0.2, 14, 31]],
    ['黄瓜', 'cucumber', 1, [16, 0.8, 0.2, 2.9, 0.5, 24, 0.5, 9, 8]],
    ['小白菜', 'leafy-green', 1, [14, 1.4, 0.3, 2.4, 1.1, 117, 1.3, 64, 154]],
    ['土豆', 'potato', 1, [81, 2.6, 0.2, 17.8, 1.1, 7, 0.4, 14, 1]],
    ['茄子', 'eggplant', 1, [23, 1.1, 0.2, 4.9, 1.3, 24, 0.5, 5, 4]],
  ],
  水果: [
    ['苹果', 'red-apple', 1, [52, 0.4, 0.2, 13.7, 1.7, 4, 0.3, 3, 4]],
    ['香蕉', 'banana', 1, [93, 1.4, 0.2, 22, 1.2, 7, 0.4, 8, 5]],
    ['橘子', 'tangerine', 1, [44, 0.8, 0.1, 10.2, 0.5, 24, 0.2, 35, 41]],
    ['草莓', 'strawberry', 1, [32, 1, 0.2, 7.1, 1.1, 18, 1.8, 47, 3]],
    ['西瓜', 'watermelon', 2, [31, 0.5, 0.3, 6.8, 0.2, 7, 0.4, 5.7, 14]],
    ['猕猴桃', 'kiwi-fruit', 1, [61, 0.8, 0.6, 14.5, 2.6, 27, 1.2, 62, 11]],
    ['葡萄', 'grapes', 2, [45, 0.4, 0.3, 10.3, 1, 9, 0.4, 4, 3]],
  ],
  零食饮料: [
    ['炸薯条', 'french-fries', 3, [312, 3.4, 15, 41, 3.8, 18, 0.8, 4.7, 0]],
    ['曲奇饼干', 'cookie', 3, [546, 6.5, 31.6, 59.1, 0.2, 45, 1.9, 0, 0]],
    ['奶油蛋糕', 'shortcake', 3, [379, 7.2, 13.9, 56.5, 0.6, 38, 2.3, 0, 175]],
    ['甜汽水', 'cup-with-straw', 3, [43, 0, 0, 10.8, 0, 3, 0, 0, 0], '毫升'],
    ['冰淇淋', 'ice-cream', 3, [127, 2.4, 5.3, 17.3, 0, 126, 0.5, 0, 48]],
  ],
}

export const categories = Object.keys(FOODS_BY_CATEGORY).map((name, i) => ({ id: i + 1, name }))

export const foods = categories.flatMap((category) =>
  FOODS_BY_CATEGORY[category.name].map(([name, picture, trafficLightId, values, unit = '克'], i) => ({
    id: category.id * 100 + i + 1,
    categoryId: category.id,
    name,
    // The number selects the background. With a multiple of three, the food isn't tilted.
    image: `/static/goods/${picture}-${category.id * 3}.png`,
    trafficLightId,
    unit,
    values: Object.fromEntries(NUTRIENTS.map(({ key }, index) => [key, values[index]])) as Record<Nutrient, number>,
  })),
)
export type Food = (typeof foods)[number]

export const foodOf = (id: number | string | undefined) => foods.find((food) => food.id === Number(id))
