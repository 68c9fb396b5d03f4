/** An order in which the messages about a lesson can be shown. */
export interface Sort {
  text: string
  /** What the server calls it for posts. */
  code: number
  /** What the server calls it for the messages of `MessageFeed`. */
  name: 'recommend' | 'asc' | 'desc'
}

/** The first one is the default. */
export const sorts: readonly Sort[] = [
  { text: '精选', code: 3, name: 'recommend' },
  { text: '正序', code: 1, name: 'asc' },
  { text: '倒序', code: 2, name: 'desc' },
]
