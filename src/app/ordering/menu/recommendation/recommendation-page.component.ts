import { Component } from '@angular/core';
import { BasePage } from '../../../ui/bases/base-page';

/** How many items suit the guest's taste. */
@Component({ selector: 'app-recommendation-page', template: '' })
export class RecommendationPageComponent extends BasePage {}
