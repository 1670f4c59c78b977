import { ChangeDetectionStrategy, Component } from '@angular/core';
import { BasePage } from '../../ui/bases/base-page';

@Component({
  selector: 'app-chat-section',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: '<p>chat-section works!</p>',
})
export class ChatSectionComponent {}

@Component({
  selector: 'app-chat-page',
  imports: [ChatSectionComponent],
  template: '<main class="test-sheet"><p>chat-page works!</p><app-chat-section /></main>',
})
export class ChatPageComponent extends BasePage {}
