import type { FunctionalComponent } from 'vue'
import { markdownToRichNodes } from '@/domain/richText/markdown'
import { drawNodes } from './drawNodes'

/** A text with inline markdown. It is drawn again only when the text changes, not with what stands around it. */
export const MarkdownText: FunctionalComponent<{ text: string }> = ({ text }) =>
  drawNodes(markdownToRichNodes(text))
MarkdownText.props = ['text']
