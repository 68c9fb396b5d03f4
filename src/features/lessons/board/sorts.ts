/** How messages can be ordered. The circle's list knows a sort by its code, the older feed by its word. */
export interface Sort {
  text: string
  code: number
  word: 'recommend' | 'asc' | 'desc'
}

export const sorts: readonly Sort[] = [
  { text: '精选', code: 3, word: 'recommend' },
  { text: '正序', code: 1, word: 'asc' },
  { text: '倒序', code: 2, word: 'desc' },
]
