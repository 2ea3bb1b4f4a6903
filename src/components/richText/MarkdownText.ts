import type { FunctionalComponent } from 'vue'
import { markdownToRichNodes } from '@/domain/richText/markdown'
import { drawNodes } from './drawNodes'

/** A text with inline markdown. It is a component, so that it is drawn again only when its text changes. */
export const MarkdownText: FunctionalComponent<{ text: string }> = ({ text }) =>
  drawNodes(markdownToRichNodes(text))
MarkdownText.props = ['text']
