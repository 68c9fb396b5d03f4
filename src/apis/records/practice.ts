export interface ClassRole {
  id: number
  name: string
  description?: string
}
