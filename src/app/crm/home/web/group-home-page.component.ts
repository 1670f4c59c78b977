import { Component, type OnInit } from '@angular/core';
import { ThemeGroupPageComponent } from '../../../ui/theme/dynamic/group-page/theme-group-page.component';
import { BaseHomePage } from './base-home-page';

/** The group's themed page, with the pop-ups of a home page. */
@Component({
  selector: 'app-group-home-page',
  imports: [ThemeGroupPageComponent],
  template: '<app-group-page />',
})
export default class GroupHomePageComponent extends BaseHomePage implements OnInit {
  ngOnInit(): void {
    this.onReturn();
  }

  protected override onReturn(): void {
    this.restoreDirectoryLater();
  }
}
