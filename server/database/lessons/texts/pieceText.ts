/** A piece as its editor wrote it. */
export interface PieceText {
  id: number
  title: string
  topic: string
  /** A spoken and a filmed recording out of `media`. */
  sound?: string
  film?: string
  /** Empty for a piece without a picture. */
  cover?: ''
  /** A column's courses are by its own expert. */
  expert?: number
  free?: true
  price?: number
  off?: true
  /** In the notation of `html.ts`. */
  text: string
}
export interface LectureText extends PieceText {
  host: string
}
