/**
 * The categories by which users can filter the lists of lessons. The topic of a lesson decides its category, so every
 * topic has to belong to one of them.
 */
export const categories = [
  { id: 1, name: '睡眠作息', topics: ['sleep', 'baby'] },
  { id: 2, name: '饮食营养', topics: ['food', 'vegetable', 'fruit', 'milk', 'water'] },
  { id: 3, name: '情绪与相处', topics: ['emotion', 'talk', 'family', 'father', 'mother'] },
  { id: 4, name: '学习与习惯', topics: ['study', 'school', 'reading', 'memory', 'phone', 'habit', 'music', 'summer'] },
  { id: 5, name: '身体与运动', topics: ['sport', 'growth', 'posture', 'eyes', 'nature'] },
  { id: 6, name: '生病与护理', topics: ['cold', 'vaccine', 'teeth', 'skin'] },
]

export function getCategoryId(topic: string): number {
  const category = categories.find(({ topics }) => topics.includes(topic))
  if (!category) throw new Error(`No category has the topic "${topic}".`)
  return category.id
}
